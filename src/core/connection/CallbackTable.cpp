#include "core/connection/CallbackTable.h"

#include "core/PlayerType.h"

namespace palvant {

QVariant CallbackTable::call(const QString &command, const QVariantList &arguments, bool keepSurplus) const {
    const auto callback = m_callbacks.constFind(command);
    if (callback == m_callbacks.cend() || !callback->object)
        throw Error("No such method");
    if (callback->isLive && PlayerType::isReplay())
        return {};
    qsizetype count = arguments.size();
    if (count > callback->greatest && !keepSurplus)
        --count;
    if (count < callback->least || (count > callback->greatest && !callback->isOpen))
        throw ArgumentError(QString("Takes %1 to %2 arguments, got %3")
                                .arg(callback->least)
                                .arg(callback->greatest)
                                .arg(count));
    return callback->run({arguments.constData(), std::size_t(count)});
}

QVariantList CallbackTable::shown(const QString &command, const QVariantList &arguments) const {
    const auto callback = m_callbacks.constFind(command);
    QVariantList values = arguments;
    for (qsizetype i = 0; i < values.size(); ++i) {
        if (callback == m_callbacks.cend() || callback->secrets.value(i))
            values[i] = secret(values[i]);
    }
    return Secrets::shown(values).toList();
}

QVariant CallbackTable::replay(const QString &command, QVariantList arguments, bool keepSurplus) const {
    const QVariant time = arguments.takeLast();
    const Callback callback = m_callbacks.value(command);
    if (callback.takesTime && arguments.size() < callback.greatest) {
        arguments.resize(callback.greatest - 1);
        arguments.append(time);
    }
    return call(command, arguments, keepSurplus);
}

void CallbackTable::refuse(std::size_t index, const char *kind) {
    throw ArgumentError(QString("Argument %1 is no %2").arg(index + 1).arg(kind));
}

} // namespace palvant
