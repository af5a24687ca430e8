#include "lib/log/alog.h"

#include "lib/log/Guard.h"
#include "lib/log/LogUtil.h"
#include "lib/utils/Utils.h"

#include <deque>

namespace palvant {

namespace {

constexpr std::size_t LIMIT = 75;

std::deque<std::shared_ptr<LogMessage>> entries;
QStringList shownTypes = {"all"};

bool isShown(const LogMessage &entry) {
    return shownTypes.contains("all") || shownTypes.contains(entry.type);
}

} // namespace

QString LogMessage::toString() const {
    return Utils::dateToString(date, true, true, true) + (caller.isEmpty() ? "" : ' ' + caller) + ' ' +
           message;
}

ObservableList<LogMessage> &alog::logs() {
    static ObservableList<LogMessage> list;
    return list;
}

void alog::custom(const QString &caller, const QString &type, const QString &message,
                  const QVariantList &values) {
    guarded(u"alog", [&] {
        const auto entry = std::make_shared<LogMessage>(caller, type, filled(message, textsOf(values)));
        if (entries.size() == LIMIT) {
            logs().remove(entries.back());
            entries.pop_back();
        }
        entries.push_front(entry);
        if (isShown(*entry))
            logs().insert(0, entry);
        debugOutput(entry->toString());
        if (advancedFunction)
            advancedFunction(*entry);
    });
}

void alog::filter(const QStringList &types) {
    shownTypes = types;
    std::vector<std::shared_ptr<LogMessage>> shown;
    std::copy_if(entries.begin(), entries.end(), std::back_inserter(shown),
                 [](const auto &entry) { return isShown(*entry); });
    logs().assign(shown);
}

} // namespace palvant
