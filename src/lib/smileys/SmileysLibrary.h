#pragma once

#include <QHash>
#include <QList>

namespace palvant {

struct SmileyVO {
    QString input;       // the code that the panel puts into the text
    QString mapper;      // all codes of this emoticon, separated by spaces
    QString name;        // in English
    QString smileyClass; // the name of its picture in assets/
};

// The twelve emoticons.
class SmileysLibrary {
public:
    // In the order in which the panel shows them.
    static const QList<SmileyVO> &smileysArray();
    // From each code to its picture.
    static const QHash<QString, QString> &smileysDictionary();
};

} // namespace palvant
