#include "core/validation/ValidateManager.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/ErrorMark.h"

namespace palvant {

QString Validator::validate() const {
    if (!source)
        return {};
    const QString content = source->property("text").toString();
    QString error;
    if (content.trimmed().isEmpty())
        error = required ? text("controls", "requiredField") : QString();
    else if (kind == EMAIL && !ValidateManager::isEmail(content))
        error = text("controls", "invalidEmail");
    markError(source, error);
    return error;
}

bool ValidateManager::isEmail(const QString &text) {
    static const QRegularExpression address(
        R"(^[^\s@.,:;<>()\[\]\\"]+(\.[^\s@.,:;<>()\[\]\\"]+)*@([\p{L}\d-]+\.)+[\p{L}\d-]{2,}\z)");
    return address.match(text).hasMatch();
}

Validator ValidateManager::createValidator(const QString &format) {
    return {format == "email" ? Validator::EMAIL : Validator::STRING};
}

QList<ValidationResult> ValidateManager::validate(const QList<QWidget *> &sources, Validator::Kind kind) {
    QList<Validator> validators;
    for (QWidget *source : sources)
        validators.append({kind, source});
    return validateAll(validators);
}

QList<ValidationResult> ValidateManager::validateAll(const QList<Validator> &validators) {
    QList<ValidationResult> failed;
    for (const Validator &validator : validators) {
        if (const QString error = validator.validate(); !error.isEmpty())
            failed.append({validator.source, error});
    }
    return failed;
}

} // namespace palvant
