#include "modules/personaldata/views/InputFormItem.h"

#include "platform/widgets/RoundedTextInput.h"

namespace palvant::personaldata {

InputFormItem::InputFormItem(const InputProfileField &field,
                             const std::shared_ptr<StringProfileFieldValue> &value)
    : IFormItemView(field.label, new RoundedTextInput, value),
      m_validator(ValidateManager::createValidator(field.format)) {
    m_validator.source = input;
    m_validator.required = field.required;
    setRequired(field.required);
    setHelp(field.description);
    setEnabled(field.enabled);

    auto *line = static_cast<RoundedTextInput *>(input);
    if (field.length > 0)
        line->setMaxLength(field.length);
    if (m_validator.kind == Validator::EMAIL)
        line->setInputMethodHints(Qt::ImhEmailCharactersOnly);
    line->setText(value->fieldValue);
    connect(line, &QLineEdit::textEdited, this, [this](const QString &text) { m_value->fieldValue = text; });
}

std::optional<Validator> InputFormItem::validator() const {
    return isEnabled() ? std::optional(m_validator) : std::nullopt;
}

} // namespace palvant::personaldata
