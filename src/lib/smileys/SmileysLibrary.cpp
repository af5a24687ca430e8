#include "lib/smileys/SmileysLibrary.h"

namespace palvant {

const QList<SmileyVO> &SmileysLibrary::smileysArray() {
    static const QList<SmileyVO> smileys{
        {":D", ":D :=D :-D :d :=d :-d", "Big Smile", "smileys/NewBigSmile"},
        {":$", "(blush) :$ :-$ :=$ :\">", "Blush", "smileys/NewBlush"},
        {"8)", "(cool) 8) 8=) 8-) B) B=) B-)", "Cool", "smileys/NewCool"},
        {";(", ";( ;-( ;=(", "Crying", "smileys/NewCrying"},
        {":(", ":( :-( =( :=(", "Sad Smile", "smileys/NewSadSmile"},
        {":)", ":) :-) =) :=)", "Smile", "smileys/NewSmile"},
        {":|", ":| :=| :-|", "Speechless", "smileys/NewSpeechless"},
        {":P", ":P :=P :-P :p :=p :-p", "Tongue Out", "smileys/NewTongueOut"},
        {";)", ";) ;-) ;=)", "Wink", "smileys/NewWink"},
        {"(devil)", "(devil)", "Twist", "smileys/NewTwist"},
        {":O", ":O", "Eek", "smileys/NewEek"},
        {":-/", ":-/", "Confuse", "smileys/NewConfuse"},
    };
    return smileys;
}

const QHash<QString, QString> &SmileysLibrary::smileysDictionary() {
    static const QHash<QString, QString> pictures = [] {
        QHash<QString, QString> all;
        for (const SmileyVO &smiley : smileysArray()) {
            for (const QString &code : smiley.mapper.split(' '))
                all.insert(code, smiley.smileyClass);
        }
        return all;
    }();
    return pictures;
}

} // namespace palvant
