#include "platform/media/Frame.h"

#include "platform/media/Av.h"

extern "C" {
#include <libavutil/pixdesc.h>
}

namespace palvant::media {

namespace {

std::shared_ptr<AVFrame> allocate(QSize size, AVPixelFormat format) {
    std::shared_ptr<AVFrame> frame = FrameData(av_frame_alloc());
    frame->format = format;
    frame->width = size.width();
    frame->height = size.height();
    return frame;
}

constexpr int kBehind = 64; // bytes after the picture: the scaler writes whole groups of pixels

// Uses the memory of earlier pictures of the same size again. The system would be slow to give so much
// memory.
AVBufferRef *allocatePixels(int bytes) {
    static thread_local std::unique_ptr<AVBufferPool, Release<av_buffer_pool_uninit>> pool;
    static thread_local int size = 0;
    if (std::exchange(size, bytes) != bytes)
        pool.reset(av_buffer_pool_init(bytes + kBehind, nullptr));
    return av_buffer_pool_get(pool.get());
}

void releasePixels(void *pixels) {
    auto *buffer = static_cast<AVBufferRef *>(pixels);
    av_buffer_unref(&buffer);
}

} // namespace

Frame::Frame(const QImage &image) {
    if (image.isNull())
        return;
    // The frame uses the pixels of the image, so it keeps the image.
    const auto kept = std::make_shared<const QImage>(image.convertToFormat(QImage::Format_RGB32));
    const auto frame = allocate(image.size(), AV_PIX_FMT_RGB32);
    frame->data[0] = const_cast<uchar *>(kept->constBits());
    frame->linesize[0] = int(kept->bytesPerLine());
    m_data = {frame.get(), [frame, kept](const AVFrame *) {}};
}

QSize Frame::size() const {
    return m_data ? QSize(m_data->width, m_data->height) : QSize();
}

QImage Frame::image(QSize size) const {
    if (!m_data)
        return {};
    if (!size.isValid())
        size = this->size();
    if (m_image.size() == size)
        return m_image;

    static thread_local Scaler scaler;
    const AVFrame &from = *m_data;
    const auto format = AVPixelFormat(from.format);
    const int width = size.width() + size.width() % 2; // an odd width takes eight times as long
    scaler.reset(sws_getCachedContext(scaler.release(), from.width, from.height, format, width, size.height(),
                                      AV_PIX_FMT_RGB32, SWS_BILINEAR, nullptr, nullptr, nullptr));
    AVBufferRef *pixels = scaler ? allocatePixels(width * 4 * size.height()) : nullptr;
    if (!pixels)
        return {};
    const int *colors =
        sws_getCoefficients(from.colorspace == AVCOL_SPC_BT709 ? SWS_CS_ITU709 : SWS_CS_DEFAULT);
    const bool isFull = from.color_range == AVCOL_RANGE_JPEG;
    sws_setColorspaceDetails(scaler.get(), colors, isFull, colors, 1, 0, 1 << 16, 1 << 16);
    const int line[] = {width * 4};
    sws_scale(scaler.get(), from.data, from.linesize, 0, from.height, &pixels->data, line);
    return {pixels->data, size.width(), size.height(), line[0], QImage::Format_RGB32, releasePixels, pixels};
}

void Frame::prepare(QSize size) {
    m_image = image(size);
}

} // namespace palvant::media
