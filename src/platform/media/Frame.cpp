#include "platform/media/Frame.h"

extern "C" {
#include <libavutil/frame.h>
#include <libswscale/swscale.h>
}

namespace palvant::media {

Frame::Frame(const QImage &image) {
    if (image.isNull())
        return;
    const QImage picture = image.convertToFormat(QImage::Format_RGB32);
    AVFrame *frame = av_frame_alloc();
    frame->format = AV_PIX_FMT_RGB32;
    frame->width = image.width();
    frame->height = image.height();
    frame->data[0] = const_cast<uint8_t *>(picture.constBits());
    frame->linesize[0] = int(picture.bytesPerLine());
    m_data = std::shared_ptr<const AVFrame>(frame, [picture](AVFrame *frame) { av_frame_free(&frame); });
}

QSize Frame::size() const {
    return m_data ? QSize(m_data->width, m_data->height) : QSize();
}

QImage Frame::image(QSize size) const {
    if (!m_data)
        return {};
    if (!size.isValid())
        size = this->size();
    QImage image(size, QImage::Format_RGB32);
    static thread_local struct Scaler {
        SwsContext *context = nullptr;
        ~Scaler() { sws_freeContext(context); }
    } scaler;
    scaler.context = sws_getCachedContext(scaler.context, m_data->width, m_data->height,
                                          AVPixelFormat(m_data->format), size.width(), size.height(),
                                          AV_PIX_FMT_RGB32, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!scaler.context || image.isNull())
        return {};
    uint8_t *bits[] = {image.bits()};
    const int line[] = {int(image.bytesPerLine())};
    sws_scale(scaler.context, m_data->data, m_data->linesize, 0, m_data->height, bits, line);
    return image;
}

} // namespace palvant::media
