#include "platform/widgets/RoundedTextInput.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

static constexpr int defaultWidth = 600;

RoundedTextInput::RoundedTextInput(const QString &prompt, QWidget *parent) : QLineEdit(parent) {
    setPrompt(prompt);
}

void RoundedTextInput::setPrompt(const QString &prompt) {
    if (accessibleName() == placeholderText())
        setAccessibleName(prompt);
    setPlaceholderText(prompt);
}

QSize RoundedTextInput::sizeHint() const {
    const int limited = (font().pixelSize() - dp(2)) * maxLength() + 2 * dp(theme::gap);
    return {std::min(limited, dp(defaultWidth)), dp(theme::touch)};
}

} // namespace palvant
