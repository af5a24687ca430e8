#pragma once

#include "platform/widgets/LongText.h"

#include <QMimeData>

namespace palvant {

// A text area into which anything can be pasted: a very long word doesn't hold up the program, and an empty
// clipboard doesn't end it, as it does up to Qt 6.4.
template<class TextArea>
class Pastable : public TextArea {
public:
    explicit Pastable(QWidget *parent = nullptr) : TextArea(parent) { layOutQuickly(TextArea::document()); }

protected:
    void insertFromMimeData(const QMimeData *source) override {
        if (!source->formats().isEmpty())
            TextArea::insertFromMimeData(source);
    }
};

} // namespace palvant
