#pragma once

#include "core/streams/IRecordNetStream.h"
#include "modules/resources/ResourceWatch.h"
#include "modules/share/model/AbstractShareArea.h"

namespace palvant::share {

// The size and the length of a video, as the server measures them.
struct VideoMetadata final : PlainRecord<VideoMetadata, IConvertable> {
    double duration = 0; // in seconds
    int width = 0;
    int height = 0;
    auto fields() { return std::tie(duration, width, height); }
};

// A video file that the server plays to everybody, as a stream.
class VideoShareArea final : public AbstractShareArea, public IVideoShareArea {
public:
    static inline const QString STREAM = "video"; // the stream's name: this and the area's id

    VideoShareArea();

    Field<QString> resource{this, "resource"}; // its id
    Field<int> width{this, "width"};
    Field<int> height{this, "height"};
    Field<int> duration{this, "duration"}; // in seconds
    Field<bool> isPlaying{this, "isPlaying"};
    // Where in the video the stream begins, in milliseconds.
    Field<int> offsetTime{this, "offsetTime"};

    // Whether it has played to its end. This isn't sent.
    Field<bool> finished{this, "finished"};
    // The view that plays the stream makes it, and removes it again. This isn't sent.
    Field<std::shared_ptr<NetStreamExtended>> netStream{this, "netStream"};

    // The server has said at which position the video is.
    void setOffset(int milliseconds);
    // The server has said how far its stream has played since that position.
    void setStreamOffset(int milliseconds) { offsetTime = m_roomOffset + milliseconds; }

    Field<std::shared_ptr<NetStreamExtended>> &netStreamField() override { return netStream; }
    Field<QString> &idField() override { return id; }
    Field<bool> &isPlayingField() override { return isPlaying; }
    Field<int> &offsetTimeField() override { return offsetTime; }

    void update(const AbstractShareArea &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

protected:
    void changed(const QString &field) override;

private:
    resources::ResourceWatch m_video;
    int m_roomOffset = 0;
};

} // namespace palvant::share
