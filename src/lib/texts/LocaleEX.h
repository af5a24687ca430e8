#pragma once

#include "lib/events/BasicEvent.h"
#include "lib/records/Record.h"
#include "lib/texts/Resource.h"

namespace palvant {

// One language of the program, as the list of locales names it.
class LocaleEX final : public Record {
public:
    QString lineOfText() const override { return label; }
    bool isEmpty() const {
        return idName->isEmpty() && label->isEmpty() && url->isEmpty() && bundles.empty();
    }

    Field<QString> idName{this, "idName"};
    Field<QString> label{this, "label"};
    Field<QString> url{this, "url"};
    // Its file was read. The bundles are kept, so that the next switch to this locale needs no load.
    Field<bool> isLoaded{this, "isLoaded"};
    std::vector<BundlePointer> bundles;
};

using LocalePointer = std::shared_ptr<LocaleEX>;

// Sent on the bus after the participant switched the language.
class LocaleEvent final : public BasicEvent {
public:
    static inline const QString CHANGED = "localeChanged";

    explicit LocaleEvent(const QString &type, LocalePointer locale = nullptr)
        : BasicEvent(type), locale(std::move(locale)) {}

    const LocalePointer locale;
};

} // namespace palvant
