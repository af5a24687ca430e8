#pragma once

#include <QMenu>

namespace palvant::conference {
class TranslationVO;
}

namespace palvant::desktop {

// What can be done with the participant who broadcasts at one place. Hosts also choose there who is to
// broadcast. It is made for one opening.
class TranslationMenu final : public QMenu {
    Q_OBJECT

public:
    TranslationMenu(const conference::TranslationVO &stream, QWidget *parent);

private:
    void addChoice(const conference::TranslationVO &stream);
};

} // namespace palvant::desktop
