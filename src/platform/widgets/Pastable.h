#pragma once

#include <QMimeData>

namespace palvant {

// A text area into which anything may be pasted. Qt's own ends the program when the clipboard is empty.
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
