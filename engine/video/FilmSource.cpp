#include "engine/video/FilmSource.h"

#include <fcntl.h>
#include <unistd.h>

#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/text/Text.h"

namespace engine {

constexpr int64_t maxFetched = int64_t(4) << 30;
constexpr size_t blockSize = 64 << 10;

FilmSource::FilmSource(std::string address, std::atomic<bool>& stop) : address_(std::move(address)), stop_(stop) {}

FilmSource::~FilmSource() {
    if (fetchedFile_ >= 0) close(fetchedFile_);
    avio_closep(&server_);
    if (reader_) av_freep(&reader_->buffer);
    avio_context_free(&reader_);
}

// Returns the options with which FFmpeg opens the video. They allow only files and web servers, since an address could
// name any of FFmpeg's protocols. A server that sends nothing for 15 seconds counts as failed.
AVDictionary* FilmSource::Options() const {
    AVDictionary* options = nullptr;
    av_dict_set(&options, "protocol_whitelist", "file,http,https,tcp,tls", 0);
    av_dict_set(&options, "tls_verify", "1", 0);         // servers need a valid certificate, as for all web requests
    av_dict_set(&options, "rw_timeout", "15000000", 0);  // microseconds
    return options;
}

AVIOInterruptCB FilmSource::Interrupt() const {
    return {[](void* asked) { return int(*static_cast<std::atomic<bool>*>(asked)); }, &stop_};
}

FilmSource::Format FilmSource::Open() {
    const bool isOnTheWeb = EqualsIgnoreCase(std::string_view(address_).substr(0, 4), "http");
    if (isOnTheWeb && !server_) AskServer();
    AVFormatContext* format = avformat_alloc_context();
    format->interrupt_callback = Interrupt();
    if (isOnTheWeb) {
        avio_seek(reader_, 0, SEEK_SET);
        format->pb = reader_;
    }
    AVDictionary* options = Options();
    const int code = avformat_open_input(&format, address_.c_str(), nullptr, &options);
    av_dict_free(&options);
    CheckFilm(code);
    Format held(format);
    CheckFilm(avformat_find_stream_info(format, nullptr));
    return held;
}

// Creates a temporary file and removes its name at once: no other program finds it, and the system deletes it when the
// process ends, even after a crash.
static int OpenUnseenFile() {
    std::filesystem::create_directories(Platform::persistentData);
    std::string name = (std::filesystem::path(Platform::persistentData) / "film-XXXXXX").string();
    const int file = mkostemp(name.data(), O_CLOEXEC);
    if (file < 0) throw FileError(fmt::format("can't write \"{}\": {}", name, std::strerror(errno)));
    unlink(name.c_str());
    return file;
}

void FilmSource::AskServer() {
    if (fetchedFile_ < 0) fetchedFile_ = OpenUnseenFile();
    AVDictionary* options = Options();
    const AVIOInterruptCB interrupt = Interrupt();
    const int code = avio_open2(&server_, address_.c_str(), AVIO_FLAG_READ, &interrupt, &options);
    av_dict_free(&options);
    CheckFilm(code);
    reader_ = avio_alloc_context(
        static_cast<uint8_t*>(av_malloc(blockSize)), blockSize, 0, this,
        [](void* self, uint8_t* into, int size) { return static_cast<FilmSource*>(self)->Read({into, size_t(size)}); },
        nullptr,
        [](void* self, int64_t place, int whence) { return static_cast<FilmSource*>(self)->Seek(place, whence); });
}

// Reads from the temporary file, after downloading up to the position that is read. Everything before that position is
// downloaded, too, since all of it is needed sooner or later.
int FilmSource::Read(std::span<uint8_t> into) {
    while (fetched_ <= at_) {
        std::array<uint8_t, blockSize> block;
        const int count = avio_read_partial(server_, block.data(), int(block.size()));
        if (count <= 0) return count < 0 ? count : AVERROR_EOF;
        const bool isTooLong = fetched_ > maxFetched;
        if (isTooLong || pwrite(fetchedFile_, block.data(), size_t(count), fetched_) != count) {
            LogWarning("the download of film \"{}\" stops after {} MB: {}", address_, fetched_ >> 20,
                       isTooLong ? "larger films aren't supported"
                                 : "its temporary file can't be written; the disk may be full");
            return AVERROR(ENOSPC);
        }
        fetched_ += count;
    }
    const size_t count = std::min(into.size(), size_t(fetched_ - at_));
    const ssize_t read = pread(fetchedFile_, into.data(), count, at_);
    if (read <= 0) return AVERROR(EIO);
    at_ += read;
    return int(read);
}

int64_t FilmSource::Seek(int64_t place, int whence) {
    if (whence & AVSEEK_SIZE) return avio_size(server_);
    if (place < 0) return AVERROR(EINVAL);
    at_ = place;
    return place;
}

}  // namespace engine
