#pragma once

#include <QMenu>

namespace palvant::conference {
class TranslationVO;
}

namespace palvant::desktop {

// The menu of one place: what can be done with the participant who broadcasts there. Hosts can also choose
// another participant. The menu deletes itself when it closes.
class TranslationMenu final : public QMenu {
    Q_OBJECT

public:
    TranslationMenu(const conference::TranslationVO &stream, QWidget *parent);

private:
    void addChoice(const conference::TranslationVO &stream);
};

} // namespace palvant::desktop
