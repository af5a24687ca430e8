#include "lib/log/Masked.h"

#include "lib/utils/Utils.h"

#include <QRegularExpression>

namespace palvant {

QString masked(const QVariantMap &parameters) {
    static const QRegularExpression secret("session|pass|code|token|secret|key|hash|login|mail|phone|link",
                                           QRegularExpression::CaseInsensitiveOption);
    QVariantMap shown = parameters;
    for (auto one = shown.begin(); one != shown.end(); ++one) {
        const QString value = one->toString();
        const bool isFlag = value == "true" || value == "false" || value.isEmpty();
        if (!isFlag && one.key().contains(secret))
            *one = "***";
    }
    return Utils::objectProperties(shown);
}

} // namespace palvant
