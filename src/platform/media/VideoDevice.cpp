#include "platform/media/VideoDevice.h"

#include "platform/media/Av.h"

#include <system_error>

#include <fcntl.h>
#include <linux/videodev2.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <sys/mman.h>
#include <unistd.h>

extern "C" {
#include <libavutil/imgutils.h>
}

namespace palvant::media {

namespace {

constexpr int kMostDevices = 256; // Linux has no higher numbers for them
constexpr int kBuffers = 4;
constexpr int kMoment = 100; // milliseconds
constexpr v4l2_buf_type kCapture = V4L2_BUF_TYPE_VIDEO_CAPTURE;

// The formats that the program can read. Grey is not among them: it comes from the infrared sensor that many
// laptops have in their camera, and would put that camera into the list a second time.
struct Format {
    quint32 code;
    AVPixelFormat pixels; // none: each picture is a JPEG file
};
constexpr Format kFormats[] = {
    {V4L2_PIX_FMT_MJPEG, AV_PIX_FMT_NONE},     {V4L2_PIX_FMT_JPEG, AV_PIX_FMT_NONE},
    {V4L2_PIX_FMT_YUYV, AV_PIX_FMT_YUYV422},   {V4L2_PIX_FMT_UYVY, AV_PIX_FMT_UYVY422},
    {V4L2_PIX_FMT_NV12, AV_PIX_FMT_NV12},      {V4L2_PIX_FMT_NV21, AV_PIX_FMT_NV21},
    {V4L2_PIX_FMT_YUV420, AV_PIX_FMT_YUV420P}, {V4L2_PIX_FMT_YUV422P, AV_PIX_FMT_YUV422P},
    {V4L2_PIX_FMT_RGB24, AV_PIX_FMT_RGB24},    {V4L2_PIX_FMT_BGR24, AV_PIX_FMT_BGR24},
};

const Format *formatOf(quint32 code) {
    const auto found = std::ranges::find(kFormats, code, &Format::code);
    return found == std::end(kFormats) ? nullptr : found;
}

struct Mode {
    quint32 format;
    QSize size;
    v4l2_fract interval; // seconds from one picture to the next
};

// Returns the smallest and slowest mode that is large and fast enough, or else the largest mode.
Mode choose(const std::vector<Mode> &modes, QSize size, int frameRate) {
    return std::ranges::min(modes, {}, [&](const Mode &mode) {
        const bool isTooSmall = mode.size.width() < size.width() || mode.size.height() < size.height();
        const double rate = double(mode.interval.denominator) / std::max(mode.interval.numerator, 1u);
        const double missingRate = std::max(frameRate - rate, 0.);
        const qint64 pixels = qint64(mode.size.width()) * mode.size.height();
        return std::tuple(isTooSmall, missingRate, isTooSmall ? -pixels : pixels, rate);
    });
}

[[noreturn]] void fail(const char *step, int error = errno) {
    throw std::system_error(error, std::generic_category(), step);
}

} // namespace

// The open file of a device. If it couldn't be opened, each request fails.
class VideoDevice::File {
public:
    explicit File(const QByteArray &path) : descriptor(open(path, O_RDWR | O_NONBLOCK | O_CLOEXEC)) {}
    ~File() {
        if (descriptor >= 0)
            close(descriptor);
    }
    Q_DISABLE_COPY_MOVE(File)

    template<class Argument>
    bool ask(unsigned long request, Argument &argument) const {
        while (ioctl(descriptor, request, &argument) != 0) {
            if (errno != EINTR)
                return false;
        }
        return true;
    }

    std::vector<quint32> readableFormats() const {
        std::vector<quint32> formats;
        v4l2_fmtdesc format{};
        for (format.type = kCapture; ask(VIDIOC_ENUM_FMT, format); ++format.index) {
            if (formatOf(format.pixelformat))
                formats.push_back(format.pixelformat);
        }
        return formats;
    }

    // Some cameras have no list of sizes or of rates. They are asked for the wanted one, and round it.
    std::vector<Mode> modes(QSize wantedSize, int wantedRate) const {
        std::vector<Mode> modes;
        for (const quint32 format : readableFormats()) {
            for (const QSize size : sizes(format, wantedSize)) {
                for (const v4l2_fract interval : intervals(format, size, wantedRate))
                    modes.push_back({format, size, interval});
            }
        }
        return modes;
    }

    const int descriptor;

private:
    std::vector<QSize> sizes(quint32 format, QSize wanted) const {
        std::vector<QSize> sizes;
        v4l2_frmsizeenum entry{};
        entry.pixel_format = format;
        for (; ask(VIDIOC_ENUM_FRAMESIZES, entry) && entry.type == V4L2_FRMSIZE_TYPE_DISCRETE; ++entry.index)
            sizes.emplace_back(entry.discrete.width, entry.discrete.height);
        return sizes.empty() ? std::vector{wanted} : sizes;
    }

    std::vector<v4l2_fract> intervals(quint32 format, QSize size, int wantedRate) const {
        std::vector<v4l2_fract> intervals;
        v4l2_frmivalenum entry{};
        entry.pixel_format = format;
        entry.width = size.width();
        entry.height = size.height();
        for (; ask(VIDIOC_ENUM_FRAMEINTERVALS, entry) && entry.type == V4L2_FRMIVAL_TYPE_DISCRETE;
             ++entry.index)
            intervals.push_back(entry.discrete);
        return intervals.empty() ? std::vector{v4l2_fract{1, quint32(wantedRate)}} : intervals;
    }
};

// Makes frames of the bytes that the camera gives. They are copied, since the camera needs its buffer back.
class VideoDevice::Decoder {
public:
    explicit Decoder(const v4l2_pix_format &format) : m_format(format) {
        const Format *known = formatOf(format.pixelformat);
        if (!known)
            fail("choosing a format", ENOTSUP);
        m_pixels = known->pixels;
        if (m_pixels != AV_PIX_FMT_NONE)
            return;
        m_jpeg.reset(avcodec_alloc_context3(avcodec_find_decoder(AV_CODEC_ID_MJPEG)));
        if (!openDecoder(*m_jpeg, {}))
            fail("opening the decoder", ENOTSUP);
    }

    Frame decode(const uint8_t *bytes, int count) {
        FrameData frame(av_frame_alloc());
        const bool isWhole = m_jpeg ? unpack(bytes, count, *frame) : copy(bytes, count, *frame);
        return isWhole ? Frame(std::shared_ptr<const AVFrame>(std::move(frame))) : Frame();
    }

private:
    bool unpack(const uint8_t *bytes, int count, AVFrame &frame) {
        const Packet packet(av_packet_alloc());
        if (av_new_packet(packet.get(), count) < 0)
            return false;
        std::copy_n(bytes, count, packet->data);
        return avcodec_send_packet(m_jpeg.get(), packet.get()) == 0 &&
               avcodec_receive_frame(m_jpeg.get(), &frame) == 0;
    }

    bool copy(const uint8_t *bytes, int count, AVFrame &frame) const {
        frame.format = m_pixels;
        frame.width = int(m_format.width);
        frame.height = int(m_format.height);
        int lines[4];
        if (av_frame_get_buffer(&frame, 0) < 0 || av_image_fill_linesizes(lines, m_pixels, frame.width) < 0)
            return false;
        // The camera's lines may be longer than their pixels need, by the same share in each plane.
        const int needed = lines[0];
        for (int &line : lines)
            line = line * std::max(int(m_format.bytesperline), needed) / needed;
        uint8_t *planes[4];
        const int size =
            av_image_fill_pointers(planes, m_pixels, frame.height, const_cast<uint8_t *>(bytes), lines);
        if (size < 0 || size > count)
            return false;
        av_image_copy(frame.data, frame.linesize, const_cast<const uint8_t **>(planes), lines, m_pixels,
                      frame.width, frame.height);
        return true;
    }

    const v4l2_pix_format m_format;
    AVPixelFormat m_pixels;
    CodecContext m_jpeg;
};

QList<QByteArray> VideoDevice::paths() {
    QList<QByteArray> paths;
    for (int number = 0; number < kMostDevices; ++number) {
        const QByteArray path = FOLDER + ("/video" + QByteArray::number(number));
        if (access(path, F_OK) == 0)
            paths += path;
    }
    return paths;
}

// A camera has further devices beside the one for its pictures, such as one for data about them. A camera
// that is built into a laptop or a phone can have dozens, one for each part of it. These film nothing by
// themselves: either they say that another device controls them, or they have no input.
std::optional<VideoDevice::Entry> VideoDevice::cameraAt(const QByteArray &path) {
    constexpr quint32 kNeeded = V4L2_CAP_VIDEO_CAPTURE | V4L2_CAP_STREAMING;
    const File file(path);
    v4l2_capability device{};
    v4l2_input input{};
    if (!file.ask(VIDIOC_QUERYCAP, device) || (device.device_caps & (kNeeded | V4L2_CAP_IO_MC)) != kNeeded ||
        !file.ask(VIDIOC_ENUMINPUT, input) || file.readableFormats().empty())
        return {};
    return Entry{path, QString::fromUtf8(reinterpret_cast<const char *>(device.card))};
}

VideoDevice::VideoDevice(const QByteArray &path, QSize size, int frameRate)
    : m_file(std::make_unique<File>(path)) {
    setMode(size, std::max(frameRate, 1));
    mapBuffers();
    if (!m_file->ask(VIDIOC_STREAMON, kCapture))
        fail("switching on");
}

VideoDevice::~VideoDevice() {
    m_file->ask(VIDIOC_STREAMOFF, kCapture);
}

void VideoDevice::setMode(QSize size, int frameRate) {
    const std::vector<Mode> modes = m_file->modes(size, frameRate);
    if (modes.empty())
        fail("opening", ENODEV);
    const Mode mode = choose(modes, size, frameRate);

    v4l2_format format{};
    format.type = kCapture;
    format.fmt.pix.pixelformat = mode.format;
    format.fmt.pix.width = mode.size.width();
    format.fmt.pix.height = mode.size.height();
    if (!m_file->ask(VIDIOC_S_FMT, format))
        fail("setting the format");
    m_decoder = std::make_unique<Decoder>(format.fmt.pix); // the camera has filled in what it really gives

    v4l2_streamparm timing{};
    timing.type = kCapture;
    timing.parm.capture.timeperframe = mode.interval;
    m_file->ask(VIDIOC_S_PARM, timing); // a camera that has only one rate may refuse this
}

void VideoDevice::mapBuffers() {
    v4l2_requestbuffers buffers{};
    buffers.type = kCapture;
    buffers.memory = V4L2_MEMORY_MMAP;
    buffers.count = kBuffers;
    if (!m_file->ask(VIDIOC_REQBUFS, buffers))
        fail("asking for buffers");
    for (quint32 index = 0; index < buffers.count; ++index) {
        v4l2_buffer buffer{};
        buffer.type = kCapture;
        buffer.memory = V4L2_MEMORY_MMAP;
        buffer.index = index;
        if (!m_file->ask(VIDIOC_QUERYBUF, buffer))
            fail("finding a buffer");
        void *bytes =
            mmap64(nullptr, buffer.length, PROT_READ, MAP_SHARED, m_file->descriptor, buffer.m.offset);
        if (bytes == MAP_FAILED)
            fail("mapping a buffer");
        const auto unmap = [size = buffer.length](uint8_t *mapped) { munmap(mapped, size); };
        m_buffers.push_back({{static_cast<uint8_t *>(bytes), unmap}, buffer.length});
        if (!m_file->ask(VIDIOC_QBUF, buffer))
            fail("handing over a buffer");
    }
}

Frame VideoDevice::read() {
    pollfd waiting{m_file->descriptor, POLLIN, 0};
    if (poll(&waiting, 1, kMoment) <= 0)
        return {};
    v4l2_buffer buffer{};
    buffer.type = kCapture;
    buffer.memory = V4L2_MEMORY_MMAP;
    if (!m_file->ask(VIDIOC_DQBUF, buffer)) {
        if (errno == EAGAIN)
            return {};
        fail("reading a picture");
    }
    // A faulty driver must not end the program.
    if (buffer.index >= m_buffers.size() || buffer.bytesused > m_buffers[buffer.index].size)
        fail("finding a picture", EPROTO);
    Frame frame;
    if (buffer.bytesused > 0 && !(buffer.flags & V4L2_BUF_FLAG_ERROR))
        frame = m_decoder->decode(m_buffers[buffer.index].bytes.get(), int(buffer.bytesused));
    if (!m_file->ask(VIDIOC_QBUF, buffer))
        fail("handing back a buffer");
    return frame;
}

} // namespace palvant::media
