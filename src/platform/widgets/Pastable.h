#pragma once

#include <QMimeData>

namespace palvant {

// A text area that survives pasting from an empty clipboard. Up to Qt 6.4 that ends the program.
template<class TextArea>
class Pastable : public TextArea {
public:
    using TextArea::TextArea;

protected:
    void insertFromMimeData(const QMimeData *source) override {
        if (!source->formats().isEmpty())
            TextArea::insertFromMimeData(source);
    }
};

} // namespace palvant
