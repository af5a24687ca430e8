// Stands in for Linux's driver of USB cameras, in a program that is started with LD_PRELOAD. The program
// finds no other cameras than those that support/UsbCameras.h keeps in the folder $PALVANT_CAMERAS.

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdarg>
#include <cstring>
#include <deque>
#include <filesystem>
#include <fstream>
#include <vector>

#include <dlfcn.h>
#include <fcntl.h>
#include <linux/videodev2.h>
#include <sys/file.h>
#include <sys/inotify.h>
#include <sys/ioctl.h>
#include <sys/mman.h>
#include <sys/timerfd.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;

// The function that the program would call without this library.
#define SYSTEM(function) reinterpret_cast<decltype(&function)>(dlsym(RTLD_NEXT, #function))

constexpr unsigned kBufferSize = 4 << 20; // enough for each mode

const char *cameras() {
    return getenv("PALVANT_CAMERAS");
}

// One open file of a camera. The program gets the descriptor of a timer, which ticks for each picture.
class File {
public:
    explicit File(const fs::path &folder) : m_folder(folder) {
        std::ifstream modes(folder / "modes");
        for (Mode mode; modes >> mode.format >> mode.width >> mode.height >> mode.bytesPerLine;)
            m_modes.push_back(mode);
    }
    ~File() {
        close(memory);
        close(m_lock);
    }

    // Returns 0, or the number of an error.
    int answer(unsigned request, void *argument) {
        while (has("hangs"))
            usleep(10'000);
        if (!has("name"))
            return ENODEV;
        const auto call = [&]<class Argument>(int (File::*function)(Argument &)) {
            return (this->*function)(*static_cast<Argument *>(argument));
        };
        switch (request) {
        case VIDIOC_QUERYCAP:
            return call(&File::describe);
        case VIDIOC_ENUMINPUT:
            return has("processor") ? ENOTTY : 0;
        case VIDIOC_ENUM_FMT:
            return call(&File::listFormat);
        case VIDIOC_ENUM_FRAMESIZES:
            return call(&File::listSize);
        case VIDIOC_ENUM_FRAMEINTERVALS:
            return call(&File::listInterval);
        case VIDIOC_S_FMT:
            return call(&File::setFormat);
        case VIDIOC_S_PARM:
            return call(&File::setInterval);
        case VIDIOC_REQBUFS:
            return call(&File::makeBuffers);
        case VIDIOC_QUERYBUF:
            return call(&File::findBuffer);
        case VIDIOC_QBUF:
            return call(&File::takeBuffer);
        case VIDIOC_DQBUF:
            return call(&File::givePicture);
        case VIDIOC_STREAMON:
            std::ofstream(m_folder / "mode")
                << m_mode.format << ' ' << m_mode.width << 'x' << m_mode.height << ' ' << m_rate;
            return tickEvery(1'000'000'000 / m_rate);
        case VIDIOC_STREAMOFF:
            return tickEvery(0);
        default:
            return ENOTTY;
        }
    }

    const int timer = timerfd_create(CLOCK_MONOTONIC, TFD_CLOEXEC | TFD_NONBLOCK);
    const int memory = memfd_create("pictures", MFD_CLOEXEC);

private:
    struct Mode {
        std::string format;
        unsigned width = 0, height = 0, bytesPerLine = 0;

        unsigned code() const { return v4l2_fourcc(format[0], format[1], format[2], format[3]); }
    };

    bool has(const std::string &name) const { return fs::exists(m_folder / name); }

    int describe(v4l2_capability &device) {
        device = {};
        std::ifstream(m_folder / "name").getline(reinterpret_cast<char *>(device.card), sizeof device.card);
        device.capabilities =
            V4L2_CAP_VIDEO_CAPTURE | V4L2_CAP_META_CAPTURE | V4L2_CAP_STREAMING | V4L2_CAP_DEVICE_CAPS;
        device.device_caps =
            (m_modes.empty() ? V4L2_CAP_META_CAPTURE : V4L2_CAP_VIDEO_CAPTURE) | V4L2_CAP_STREAMING;
        if (has("receiver"))
            device.device_caps |= V4L2_CAP_IO_MC;
        return 0;
    }

    // All modes of a camera have the same format.
    int listFormat(v4l2_fmtdesc &entry) {
        if (entry.index > 0 || m_modes.empty())
            return EINVAL;
        entry.pixelformat = m_modes.front().code();
        return 0;
    }

    int listSize(v4l2_frmsizeenum &entry) {
        if (entry.index >= m_modes.size())
            return EINVAL;
        entry.type = V4L2_FRMSIZE_TYPE_DISCRETE;
        entry.discrete = {m_modes[entry.index].width, m_modes[entry.index].height};
        return 0;
    }

    int listInterval(v4l2_frmivalenum &entry) {
        constexpr std::array rates{30u, 20u, 10u};
        if (entry.index >= rates.size())
            return EINVAL;
        entry.type = V4L2_FRMIVAL_TYPE_DISCRETE;
        entry.discrete = {1, rates[entry.index]};
        return 0;
    }

    // From here on, the camera belongs to this file until it is closed.
    int setFormat(v4l2_format &format) {
        if (flock(m_lock, LOCK_EX | LOCK_NB) != 0)
            return EBUSY;
        v4l2_pix_format &picture = format.fmt.pix;
        const auto found = std::ranges::find(m_modes, picture.width, &Mode::width);
        m_mode = found == m_modes.end() ? m_modes.front() : *found;
        picture.pixelformat = m_mode.code();
        picture.width = m_mode.width;
        picture.height = m_mode.height;
        picture.bytesperline = m_mode.bytesPerLine;
        return 0;
    }

    int setInterval(v4l2_streamparm &timing) {
        const v4l2_fract interval = timing.parm.capture.timeperframe;
        m_rate = interval.denominator / interval.numerator;
        return 0;
    }

    int makeBuffers(v4l2_requestbuffers &buffers) {
        return ftruncate(memory, buffers.count * kBufferSize) == 0 ? 0 : ENOMEM;
    }

    int findBuffer(v4l2_buffer &buffer) {
        buffer.length = kBufferSize;
        buffer.m.offset = buffer.index * kBufferSize;
        return 0;
    }

    int takeBuffer(v4l2_buffer &buffer) {
        m_emptyBuffers.push_back(buffer.index);
        return 0;
    }

    int givePicture(v4l2_buffer &buffer) {
        uint64_t ticks = 0;
        if (read(timer, &ticks, sizeof ticks) < 0 || m_emptyBuffers.empty() || has("stalls"))
            return EAGAIN;
        const auto picture = [&] { return std::to_string(m_mode.width) + '-' + std::to_string(m_picture); };
        ++m_picture;
        if (!has(picture()))
            m_picture = 0;
        std::vector<char> bytes(kBufferSize);
        const auto count = std::ifstream(m_folder / picture()).read(bytes.data(), kBufferSize).gcount();
        buffer.index = m_emptyBuffers.front();
        m_emptyBuffers.pop_front();
        buffer.bytesused = pwrite(memory, bytes.data(), count, buffer.index * kBufferSize);
        if (has("lies"))
            buffer.index = 1'000'000;
        return 0;
    }

    int tickEvery(long nanoseconds) {
        const itimerspec ticks{{0, nanoseconds}, {0, nanoseconds}};
        return timerfd_settime(timer, 0, &ticks, nullptr) == 0 ? 0 : errno;
    }

    const fs::path m_folder;
    const int m_lock = open((m_folder / "name").c_str(), O_RDONLY | O_CLOEXEC);
    std::vector<Mode> m_modes;
    Mode m_mode;
    unsigned m_rate = 30;
    std::deque<unsigned> m_emptyBuffers;
    int m_picture = 0;
};

// By descriptor. There is no mutex, since a program also closes files right after fork().
std::array<std::atomic<File *>, 1024> files;

bool isVideo(std::string_view path) {
    return path.starts_with("/dev/video");
}

fs::path folderOf(const fs::path &device) {
    return cameras() / device.filename();
}

File *fileOf(int descriptor) {
    return descriptor >= 0 && descriptor < int(files.size()) ? files[descriptor].load() : nullptr;
}

} // namespace

extern "C" int access(const char *path, int rights) noexcept {
    return SYSTEM(access)(isVideo(path) ? folderOf(path).c_str() : path, rights);
}

extern "C" int open(const char *path, int flags, ...) {
    if (!isVideo(path)) {
        va_list arguments;
        va_start(arguments, flags);
        const mode_t rights = va_arg(arguments, mode_t);
        va_end(arguments);
        return SYSTEM(open)(path, flags, rights);
    }
    const fs::path folder = folderOf(path);
    if (!fs::exists(folder)) {
        errno = ENOENT;
        return -1;
    }
    auto *file = new File(folder);
    files.at(file->timer) = file;
    return file->timer;
}

extern "C" int close(int descriptor) {
    if (fileOf(descriptor))
        delete files[descriptor].exchange(nullptr);
    static const auto next = SYSTEM(close);
    return next(descriptor);
}

extern "C" int ioctl(int descriptor, unsigned long request, ...) noexcept {
    va_list arguments;
    va_start(arguments, request);
    void *argument = va_arg(arguments, void *);
    va_end(arguments);
    File *file = fileOf(descriptor);
    if (!file)
        return SYSTEM(ioctl)(descriptor, request, argument);
    errno = file->answer(request, argument);
    return errno == 0 ? 0 : -1;
}

extern "C" void *mmap64(void *place, size_t size, int rights, int flags, int descriptor,
                        off64_t offset) noexcept {
    const File *file = fileOf(descriptor);
    return SYSTEM(mmap64)(place, size, rights, flags, file ? file->memory : descriptor, offset);
}

extern "C" int inotify_add_watch(int descriptor, const char *path, uint32_t events) noexcept {
    return SYSTEM(inotify_add_watch)(descriptor, std::strcmp(path, "/dev") == 0 ? cameras() : path, events);
}
