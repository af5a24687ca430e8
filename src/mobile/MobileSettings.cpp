#include "mobile/MobileSettings.h"

#include "lib/store/Storage.h"

namespace palvant::mobile {

static const QString fileName = "settings.xml";

// Removes characters that XML can't hold. With a single one, the file could not be read again.
static QString withoutControls(QString text) {
    static const QRegularExpression controls("[\\x00-\\x08\\x0B\\x0C\\x0E-\\x1F\\x{FFFE}\\x{FFFF}]");
    return text.remove(controls);
}

MobileSettings::MobileSettings() : serverAddress(this, "serverAddress", PALVANT_PORTAL) {
    const auto stored = Storage::read(fileName);
    if (stored && m_document.setContent(*stored)) {
        for (Field<QString> *field : m_fields)
            *field = m_document.documentElement().firstChildElement(field->name()).text();
        return;
    }
    if (stored)
        Storage::putAside(fileName);
    m_document = QDomDocument();
    m_document.appendChild(m_document.createElement("settings"));
    save();
}

void MobileSettings::setSettings(const QString &name, const QString &value, bool save) {
    FieldBase *const changed = field(name);
    if (!changed)
        return;
    changed->setVariant(value);
    if (save)
        this->save();
}

void MobileSettings::save() {
    QDomElement root = m_document.documentElement();
    for (const Field<QString> *field : m_fields) {
        QDomElement element = m_document.createElement(field->name());
        element.appendChild(m_document.createTextNode(withoutControls(*field)));
        const QDomElement before = root.firstChildElement(field->name());
        if (before.isNull())
            root.appendChild(element);
        else
            root.replaceChild(element, before);
    }
    QString text;
    QTextStream out(&text);
    root.save(out, 0);
    Storage::write(fileName, text.toUtf8());
}

} // namespace palvant::mobile
