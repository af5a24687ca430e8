#pragma once

#include <QMenu>

namespace palvant::conference {
class TranslationVO;
}

namespace palvant::desktop {

// What can be done with who broadcasts at one place, and for hosts, with who is
// to. It is made for one opening.
class TranslationMenu final : public QMenu {
    Q_OBJECT

public:
    TranslationMenu(const conference::TranslationVO &stream, QWidget *parent);

private:
    void addChoice(const conference::TranslationVO &stream);
};

} // namespace palvant::desktop
