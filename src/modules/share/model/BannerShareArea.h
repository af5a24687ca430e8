#pragma once

#include "modules/resources/ResourceWatch.h"
#include "modules/share/model/AbstractShareArea.h"

namespace palvant::share {

// A picture or a text that may lead to a page on the web.
class BannerShareArea final : public AbstractShareArea {
public:
    BannerShareArea();

    Field<QString> resourceId{this, "resourceId"}; // of the picture; empty for a text
    Field<QString> text{this, "text"};
    Field<int> fontSize{this, "fontSize", 12};
    Field<QString> link{this, "link"};

    // Whether the participant is editing the text. This isn't sent.
    Field<bool> edit{this, "edit"};

    void update(const AbstractShareArea &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

protected:
    void copyParameters(AbstractShareArea &copy) const override { copy.update(*this); }
    void changed(const QString &field) override;
    QString ownLabel() const override;

private:
    resources::ResourceWatch m_picture;
};

} // namespace palvant::share
