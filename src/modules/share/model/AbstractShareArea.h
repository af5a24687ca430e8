#pragma once

#include "lib/records/ParamsReader.h"
#include "lib/utils/Utils.h"

namespace palvant::share {

// The kinds of areas, as the server names them.
struct ShareAreaTypes {
    static inline const QString FAMILY = "org.zelvora.palvant.modules.share.model.area.";
    static inline const QString DESKTOP = FAMILY + "DesktopShareArea";
    static inline const QString STREAM_DESKTOP = FAMILY + "StreamDesktopShareArea";
    static inline const QString DOCUMENT = FAMILY + "DocumentShareArea";
    static inline const QString BANNER = FAMILY + "BannerShareArea";
    static inline const QString WHITEBOARD = FAMILY + "WhiteBoardShareArea";
    static inline const QString UPLOADING = FAMILY + "UploadShareArea";
    static inline const QString VIDEO = FAMILY + "VideoShareArea";
    static inline const QString EXTERNAL_VIDEO = FAMILY + "ExternalVideoShareArea";
    static inline const QString CHOOSE = FAMILY + "ChooseShareArea";
};

// One tab of a share window. An area without a type has no content.
class AbstractShareArea : public WireRecord {
    Q_OBJECT

public:
    explicit AbstractShareArea(const QString &type = {});
    // Makes an empty area of this type. Returns a null pointer if the type is unknown.
    static std::shared_ptr<AbstractShareArea> getSybclassByType(const QString &type);

    Field<QString> type;
    Field<QString> id{this, "id", Utils::newId()};
    Field<QString> name{this, "name"};
    Field<QString> shareWindowId{this, "shareWindowId"};

    // Whether something was chosen for it.
    bool hasContent() const { return !type->isEmpty() && type != ShareAreaTypes::CHOOSE; }

    // The text on its tab: the name, unless this kind of area has a better one. It isn't sent.
    Field<QString> label{this, "label"};

    // A copy that can be changed and sent. The area itself changes only when the server says so.
    std::shared_ptr<AbstractShareArea> clone() const;
    // Takes over the values that the server has sent, from an area of the same kind.
    virtual void update(const AbstractShareArea &other);

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return label; }

protected:
    virtual void copyParameters(AbstractShareArea &copy) const;
    // Called when one of its fields has a new value.
    virtual void changed(const QString &field);
    // The label that this kind of area wants now. With a null string, the label stays as it is.
    virtual QString ownLabel() const;
    void relabel();
};

using AreaPointer = std::shared_ptr<AbstractShareArea>;

// An area for which somebody has yet to choose the content.
class ChooseShareArea final : public AbstractShareArea {
public:
    ChooseShareArea() : AbstractShareArea(ShareAreaTypes::CHOOSE) {}

    Field<QString> lockUserId{this, "lockUserId"}; // the participant who is choosing

    void update(const AbstractShareArea &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

protected:
    QString ownLabel() const override;
};

} // namespace palvant::share
