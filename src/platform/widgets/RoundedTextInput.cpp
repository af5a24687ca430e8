#include "platform/widgets/RoundedTextInput.h"

#include "platform/device/Device.h"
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

void RoundedTextInput::invite() {
    if (Device::instance().hasSoftKeyboard())
        return;
    setFocus();
    selectAll();
}

QSize RoundedTextInput::sizeHint() const {
    const int limited = (font().pixelSize() - dp(2)) * maxLength() + 2 * dp(theme::gap);
    return {std::min(limited, dp(defaultWidth)), dp(theme::touch)};
}

} // namespace palvant
