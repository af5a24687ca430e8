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

// One tab of a share window. One without a type is of no kind.
class AbstractShareArea : public WireRecord {
    Q_OBJECT

public:
    explicit AbstractShareArea(const QString &type = {});
    // An empty area of that kind; none for an unknown kind.
    static std::shared_ptr<AbstractShareArea> getSybclassByType(const QString &type);

    Field<QString> type;
    Field<QString> id{this, "id", Utils::newId()};
    Field<QString> name{this, "name"};
    Field<QString> shareWindowId{this, "shareWindowId"};

    // What its tab says: the name, until the kind has something better. It doesn't travel.
    Field<QString> label{this, "label"};

    // One to change and send: this one changes when the server brings it.
    std::shared_ptr<AbstractShareArea> clone() const;
    // Takes over what an area of the same kind says that the server has sent.
    virtual void update(const AbstractShareArea &other);
    // Lets go of pictures and streams.
    virtual void clear() {}

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return label; }

protected:
    virtual void copyParameters(AbstractShareArea &copy) const;
    // What follows from a new value of one of its own fields.
    virtual void changed(const QString &field);
    // What the kind calls the area at this moment; null leaves the label as it is.
    virtual QString ownLabel() const;
    void relabel();
};

using AreaPointer = std::shared_ptr<AbstractShareArea>;

// Somebody is still to choose what it shows.
class ChooseShareArea final : public AbstractShareArea {
public:
    ChooseShareArea() : AbstractShareArea(ShareAreaTypes::CHOOSE) {}

    Field<QString> lockUserId{this, "lockUserId"}; // who is choosing

    void update(const AbstractShareArea &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

protected:
    QString ownLabel() const override;
};

} // namespace palvant::share
