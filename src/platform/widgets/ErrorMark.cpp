#include "platform/widgets/ErrorMark.h"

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

} // namespace palvant
