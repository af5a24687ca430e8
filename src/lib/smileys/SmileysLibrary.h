#pragma once

#include <QHash>
#include <QList>

namespace palvant {

struct SmileyVO {
    QString input;       // what the panel types for it
    QString mapper;      // all codes that mean it, separated by blanks
    QString name;        // English
    QString smileyClass; // its picture of assets/
};

// The twelve emoticons.
class SmileysLibrary {
public:
    // In the order of the panel.
    static const QList<SmileyVO> &smileysArray();
    // The picture of each code.
    static const QHash<QString, QString> &smileysDictionary();
};

} // namespace palvant
