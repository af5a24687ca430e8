#include "platform/web/WebPage.h"

#include <QQuickWindow>
#include <QVBoxLayout>
#include <QWebEnginePage>
#include <QWebEngineProfile>
#include <QWebEngineSettings>
#include <QWebEngineUrlRequestInterceptor>
#include <QWebEngineView>

namespace palvant {

namespace {

// Video services want to know which site shows their clips.
const QUrl kOwnAddress("https://org.zelvora.palvant/");

// Blocks all requests that aren't encrypted.
class Encryption final : public QWebEngineUrlRequestInterceptor {
public:
    using QWebEngineUrlRequestInterceptor::QWebEngineUrlRequestInterceptor;

    void interceptRequest(QWebEngineUrlRequestInfo &request) override {
        static const QStringList kAllowed{"https", "wss", "data", "blob"};
        request.block(!kAllowed.contains(request.requestUrl().scheme()));
    }
};

class Page final : public QWebEnginePage {
public:
    Page(QWebEngineProfile *profile, const QString &host, const WebPage::Said &said)
        : QWebEnginePage(profile), m_host(host), m_said(said) {}

protected:
    bool acceptNavigationRequest(const QUrl &url, NavigationType, bool isMainFrame) override {
        if (isMainFrame) // it can show only our own page
            return url.scheme() == "data" || url == kOwnAddress;
        return url.scheme() == "https" && url.host() == m_host;
    }
    QWebEnginePage *createWindow(WebWindowType) override { return nullptr; }
    QStringList chooseFiles(FileSelectionMode, const QStringList &, const QStringList &) override {
        return {};
    }
    void javaScriptAlert(const QUrl &, const QString &) override {}
    bool javaScriptConfirm(const QUrl &, const QString &) override { return false; }
    bool javaScriptPrompt(const QUrl &, const QString &, const QString &, QString *) override {
        return false;
    }
    void javaScriptConsoleMessage(JavaScriptConsoleMessageLevel level, const QString &message, int,
                                  const QString &source) override {
        if (level == InfoMessageLevel && QUrl(source) == kOwnAddress)
            m_said(message);
    }

private:
    const QString m_host;
    const WebPage::Said m_said;
};

void fill(QWidget *place, QWidget *widget) {
    auto *layout = new QVBoxLayout(place);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(widget);
}

class EnginePage final : public QWidget, public WebPage {
public:
    EnginePage(QWidget *parent, const QByteArray &html, const QString &host, const Said &said)
        : QWidget(parent), m_page(&m_profile, host, said), m_view(this) {
        fill(parent, this);
        fill(this, &m_view);
        m_profile.setUrlRequestInterceptor(new Encryption(&m_profile));
        m_profile.setPersistentCookiesPolicy(QWebEngineProfile::NoPersistentCookies);
        QWebEngineSettings &settings = *m_page.settings();
        settings.setAttribute(QWebEngineSettings::PlaybackRequiresUserGesture, false);
        settings.setAttribute(QWebEngineSettings::FullScreenSupportEnabled, false);
        settings.setAttribute(QWebEngineSettings::ShowScrollBars, false);
        m_page.setBackgroundColor(Qt::black);
        m_view.setPage(&m_page);
        // A click would pause the clip for this participant only.
        m_view.setAttribute(Qt::WA_TransparentForMouseEvents);
        m_view.setContextMenuPolicy(Qt::PreventContextMenu);
        m_view.setFocusPolicy(Qt::NoFocus);
        m_view.setEnabled(false);
        m_page.setHtml(QString::fromUtf8(html), kOwnAddress);
    }

    void run(const QString &script) override { m_page.runJavaScript(script); }

private:
    QWebEngineProfile m_profile; // a profile without a name stores nothing on the disk
    Page m_page;
    QWebEngineView m_view;
};

} // namespace

} // namespace palvant

extern "C" Q_DECL_EXPORT palvant::WebPage *palvantMakeWebPage(QWidget *parent, const QByteArray &html,
                                                              const QString &host,
                                                              const palvant::WebPage::Said &said) {
    // With OpenGL, Qt would create the whole window anew for the first page. On Wayland, the window then
    // jumps and shrinks. Qt would also paint the whole window with OpenGL from then on, which keeps a
    // computer without a graphics card busy.
    [[maybe_unused]] static const bool isSet =
        (QQuickWindow::setGraphicsApi(QSGRendererInterface::Software), true);
    return new palvant::EnginePage(parent, html, host, said);
}
