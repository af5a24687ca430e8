#include "platform/widgets/ErrorMark.h"

#include "platform/widgets/RoundedTextInput.h"

#include <QScrollArea>

namespace palvant {

static constexpr const char *property = "errorString";

void markError(QWidget *input, const QString &error) {
    input->setProperty(property, error); // FormItem gets a QDynamicPropertyChangeEvent
    input->setAccessibleDescription(error);
    input->update();
}

QString errorOf(const QWidget *input) {
    return input ? input->property(property).toString() : QString();
}

void showFirstError(QScrollArea *form) {
    // Later: the error's text has no place yet.
    QTimer::singleShot(0, form, [form] {
        const QList<QWidget *> inputs = form->widget()->findChildren<QWidget *>();
        const auto first =
            std::ranges::find_if(inputs, [](const QWidget *input) { return !errorOf(input).isEmpty(); });
        if (first == inputs.end())
            return;
        form->ensureWidgetVisible((*first)->parentWidget());
        if (auto *line = qobject_cast<RoundedTextInput *>(*first))
            line->invite();
    });
}

} // namespace palvant
