#include "modules/personaldata/views/IFormItemView.h"

#include "platform/widgets/ErrorMark.h"

namespace palvant::personaldata {

IFormItemView::IFormItemView(const QString &label, QWidget *content,
                             std::shared_ptr<StringProfileFieldValue> value)
    : FormItem(label, content), m_value(std::move(value)) {
    markError(input, m_value->error);
    connect(m_value.get(), &Record::fieldChanged, this, [this](const QString &name) {
        if (name == "error")
            markError(input, m_value->error);
    });
}

} // namespace palvant::personaldata
