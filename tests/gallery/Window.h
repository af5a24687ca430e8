#pragma once

#include "core/PlayerType.h"
#include "gallery/Gallery.h"
#include "modules/Modules.h"
#include "platform/widgets/PopUpLayer.h"

#include <QAbstractButton>

namespace palvant::gallery {

// A window in which a dialog can be opened.
class Window : public QWidget {
public:
    explicit Window(const gallery::Scene &scene) {
        resize(scene.size);
        new PopUpLayer(this);
        PlayerType::setType(PlayerType::WEB);
    }
    // The views must be deleted before the modules.
    ~Window() override {
        qDeleteAll(findChildren<QWidget *>(Qt::FindDirectChildrenOnly));
        PlayerType::setType(PlayerType::MOBILE);
    }

    template<class Dialog>
    Dialog *open(Dialog *dialog) {
        dialog->open(this);
        return dialog;
    }

    Modules modules;
};

inline void press(QWidget *dialog, const QString &label) {
    for (auto *button : dialog->findChildren<QAbstractButton *>()) {
        if (button->text() == label && button->isVisibleTo(dialog))
            return button->click();
    }
}

} // namespace palvant::gallery
