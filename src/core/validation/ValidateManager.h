#pragma once

#include <QPointer>
#include <QWidget>

namespace palvant {

// What must be true of the text in an input.
struct Validator {
    enum Kind { STRING, EMAIL };

    Kind kind = STRING;
    // The input: its property "text" is checked, and it is marked when that fails.
    QPointer<QWidget> source = nullptr;
    bool required = true;

    // What is wrong, in the participant's language; empty when nothing is.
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

    // For "email" an address, for any other format a plain text.
    static Validator createValidator(const QString &format = {});

    // Checks each input by a validator of that kind; a text is required. Gives what failed, in order.
    static QList<ValidationResult> validate(const QList<QWidget *> &sources,
                                            Validator::Kind kind = Validator::STRING);
    // The same for validators as they are.
    static QList<ValidationResult> validateAll(const QList<Validator> &validators);
};

} // namespace palvant
