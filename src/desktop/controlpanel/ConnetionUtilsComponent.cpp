#include "desktop/controlpanel/ConnetionUtilsComponent.h"

#include "lib/texts/Resource.h"
#include "lib/utils/PingUtil.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/Words.h"

namespace palvant::desktop {

namespace {

constexpr int delay = 3000;
constexpr int goodTime = 250, badTime = 500;
constexpr int dot = 24;

QColor colorOf(const QString &level) {
    return level == "good"     ? Qt::green
           : level == "normal" ? Qt::yellow
           : level == "bad"    ? Qt::red
                               : Qt::black;
}

// The panel stands below the button, and both end at the same right edge.
class PopupUtilsView final : public PopUp {
public:
    explicit PopupUtilsView(ConnetionUtilsComponent *button) : m_button(button), m_text(new Label) {
        auto *closeButton = new ButtonWithIcon("close", word("closeWindow"), nullptr, "smallButton");
        auto *column = new QVBoxLayout(this);
        column->setContentsMargins(dp(theme::margin), dp(theme::gap), dp(theme::gap), dp(theme::margin));
        auto *header = new QHBoxLayout;
        auto *title = new Label("muted");
        header->addWidget(title, 1);
        header->addWidget(closeButton);
        column->addLayout(header);
        column->addWidget(m_text);
        m_text->setContentsMargins(dp(dot + theme::gap), 0, 0, 0);
        setFocusPolicy(Qt::ClickFocus);
        connect(this, &PopUp::opened, this, [this] { setFocus(Qt::PopupFocusReason); });
        connect(closeButton, &QAbstractButton::clicked, this, [this] { close(); });
        connect(button, &ConnetionUtilsComponent::levelChanged, this, &PopupUtilsView::showLevel);
        inEachLanguage(this, [=, this] {
            setAccessibleName(text("controlpanel", "btnConnection"));
            title->setText(accessibleName());
            closeButton->setTip(word("closeWindow"));
            showLevel();
        });
    }

    void close(bool commit = false, const QVariant &data = {}) override {
        PingUtil::instance().stopPing();
        PopUp::close(commit, data);
    }

    void updatePopUpPosition() override {
        if (!m_button)
            return;
        const QPoint corner = m_button->mapTo(layer()->window(), m_button->rect().bottomRight());
        move(corner.x() + 1 - width(), corner.y() + 1);
    }

protected:
    void keyPressEvent(QKeyEvent *event) override {
        if (event->key() == Qt::Key_Escape)
            close();
        else
            PopUp::keyPressEvent(event);
    }
    void paintEvent(QPaintEvent *event) override {
        PopUp::paintEvent(event);
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(colorOf(level()));
        const QRect line = m_text->geometry();
        painter.drawEllipse(QRect(line.left(), line.center().y() - dp(dot) / 2, dp(dot), dp(dot)));
    }

private:
    // While the panel fades out, the button may be gone already.
    QString level() const { return m_button ? m_button->level() : QString(); }
    void showLevel() {
        m_text->setText(level().isEmpty() ? QString() : text("controlpanel", level()));
        update();
    }

    const QPointer<ConnetionUtilsComponent> m_button;
    Label *const m_text;
};

} // namespace

ConnetionUtilsComponent::ConnetionUtilsComponent() : ToggleButtonWithIcon("connection") {
    inEachLanguage(this, [this] { setTip(palvant::text("controlpanel", "btnConnection")); });
    connect(this, &QAbstractButton::clicked, this, &ConnetionUtilsComponent::open);
    connect(&PingUtil::instance(), &PingUtil::pingStatus, this, &ConnetionUtilsComponent::measured);
}

void ConnetionUtilsComponent::open() {
    setSelected(true);
    if (m_panel && m_panel->isOpen())
        return;
    m_panel = new PopupUtilsView(this);
    connect(m_panel, &PopUp::closed, this, [this] { setSelected(false); });
    m_panel->open(this);
    PingUtil::instance().ping(controlpanel::ControlPanelModule::getInstance().model()->webAddress, -1, delay);
}

void ConnetionUtilsComponent::measured(const PingUtilEvent &event) {
    const bool isAnswer = event.pingTime >= 0;
    m_level = !isAnswer || event.pingTime >= badTime ? "bad" : event.pingTime > goodTime ? "normal" : "good";
    emit levelChanged();
}

} // namespace palvant::desktop
