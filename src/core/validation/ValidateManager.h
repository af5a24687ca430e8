#pragma once

#include <QPointer>
#include <QWidget>

namespace palvant {

// Checks the text in an input.
struct Validator {
    enum Kind { STRING, EMAIL };

    Kind kind = STRING;
    // The input. Its property "text" is checked, and the input is marked if the text is wrong.
    QPointer<QWidget> source = nullptr;
    bool required = true;

    // Returns what is wrong, in the participant's language, or an empty text.
    QString validate() const;
};

// A check that failed.
struct ValidationResult {
    QWidget *source;
    QString errorMessage;
};

class ValidateManager {
public:
    static bool isEmail(const QString &text);

    // "email" checks for an e-mail address. Any other format accepts each text.
    static Validator createValidator(const QString &format = {});

    // Checks each input with a validator of this kind. None may be empty. Returns the failed checks, in the
    // order of the inputs.
    static QList<ValidationResult> validate(const QList<QWidget *> &sources,
                                            Validator::Kind kind = Validator::STRING);
    // The same for validators that exist already.
    static QList<ValidationResult> validateAll(const QList<Validator> &validators);
};

} // namespace palvant
