#include "engine/video/FilmSource.h"

#include <fcntl.h>
#include <unistd.h>

#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/text/Text.h"
#include "engine/web/WebRequest.h"

namespace engine {

constexpr int64_t maxFetched = int64_t(4) << 30;
constexpr size_t blockSize = 64 << 10;

FilmSource::FilmSource(std::string address, std::atomic<bool>& stop) : address_(std::move(address)), stop_(stop) {
    const bool isOnTheWeb = EqualsIgnoreCase(std::string_view(address_).substr(0, 4), "http");
    if (isOnTheWeb) thread_ = std::thread([this] { Download(); });
}

FilmSource::~FilmSource() {
    if (thread_.joinable()) thread_.join();
    if (file_ >= 0) close(file_);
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

FilmSource::Format FilmSource::Open(Reader& reader) {
    AVFormatContext* format = avformat_alloc_context();
    format->interrupt_callback = Interrupt();
    format->pb = reader.context_;
    AVDictionary* options = Options();
    const int code = avformat_open_input(&format, address_.c_str(), nullptr, &options);
    av_dict_free(&options);
    CheckFilm(code);
    Format held(format);
    CheckFilm(avformat_find_stream_info(format, nullptr));
    return held;
}

// ---- videos from the web

// Creates a temporary file and removes its name at once: no other program finds it, and the system deletes it when the
// process ends, even after a crash. Returns FFmpeg's code for the error on failure.
static int OpenUnseenFile() {
    std::error_code error;
    std::filesystem::create_directories(Platform::persistentData, error);
    std::string name = (std::filesystem::path(Platform::persistentData) / "film-XXXXXX").string();
    const int file = mkostemp(name.data(), O_CLOEXEC);
    if (file < 0) return AVERROR(errno);
    unlink(name.c_str());
    return file;
}

int FilmSource::Connect(AVIOContext*& server) const {
    AVDictionary* options = Options();
    const AVIOInterruptCB interrupt = Interrupt();
    const int code = avio_open2(&server, address_.c_str(), AVIO_FLAG_READ, &interrupt, &options);
    av_dict_free(&options);
    return code;
}

void FilmSource::Download() {
    AVIOContext* server = nullptr;
    int code = file_ = OpenUnseenFile();
    if (code >= 0) code = Connect(server);
    if (code >= 0) {
        size_ = avio_size(server);
        hasRanges_ = (server->seekable & AVIO_SEEKABLE_NORMAL) != 0;
    }
    std::array<uint8_t, blockSize> block;
    while (code >= 0 && (code = avio_read_partial(server, block.data(), int(block.size()))) > 0) {
        const bool isStored = pwrite(file_, block.data(), size_t(code), fetched_) == code;
        std::scoped_lock guard(lock_);
        if (isStored) fetched_ += code;
        if (!isStored) code = AVERROR(ENOSPC);
        if (fetched_ > maxFetched) code = AVERROR(EFBIG);
        changed_.notify_all();
    }
    avio_closep(&server);
    if (code < 0 && code != AVERROR_EOF && fetched_ > 0 && !stop_)
        LogWarning("the download of film \"{}\" ends after {} MB: {}", WithoutQuery(address_), fetched_ >> 20,
                   FilmError(code));
    std::scoped_lock guard(lock_);
    end_ = code < 0 ? code : AVERROR_EOF;
    changed_.notify_all();
}

// ---- reading what has been downloaded

FilmSource::Reader::Reader(FilmSource& source) : source_(source) {
    if (!source.thread_.joinable()) return;
    context_ = avio_alloc_context(
        static_cast<uint8_t*>(av_malloc(blockSize)), blockSize, 0, this,
        [](void* self, uint8_t* into, int size) { return static_cast<Reader*>(self)->Read({into, size_t(size)}); },
        nullptr, [](void* self, int64_t place, int whence) { return static_cast<Reader*>(self)->Seek(place, whence); });
}

FilmSource::Reader::~Reader() {
    avio_closep(&ahead_);
    if (context_) av_freep(&context_->buffer);
    avio_context_free(&context_);
}

// Waits until the position that is read has been downloaded.
int FilmSource::Reader::Read(std::span<uint8_t> into) {
    if (const int ahead = ReadFarAhead(into)) return ahead;
    std::unique_lock guard(source_.lock_);
    source_.changed_.wait(guard, [this] { return source_.end_ != 0 || source_.fetched_ > at_; });
    if (source_.fetched_ <= at_) return source_.end_;
    const size_t count = std::min(into.size(), size_t(source_.fetched_ - at_));
    const ssize_t read = pread(source_.file_, into.data(), count, at_);
    if (read <= 0) return AVERROR(EIO);
    at_ += read;
    return int(read);
}

// Many videos have their index at their end, and can't begin without it: what is far ahead of the download comes by a
// connection of its own. Returns 0 if the download has to be waited for.
int FilmSource::Reader::ReadFarAhead(std::span<uint8_t> into) {
    constexpr int64_t far = 1 << 20;
    {
        std::scoped_lock guard(source_.lock_);
        if (!source_.hasRanges_ || source_.end_ != 0 || at_ < source_.fetched_ + far) return 0;
    }
    if (!ahead_ && source_.Connect(ahead_) < 0) return 0;
    if (avio_seek(ahead_, at_, SEEK_SET) < 0) return 0;
    const int count = avio_read_partial(ahead_, into.data(), int(into.size()));
    at_ += std::max(count, 0);
    return count > 0 || count == AVERROR_EOF ? count : 0;
}

int64_t FilmSource::Reader::Seek(int64_t place, int whence) {
    if (whence & AVSEEK_SIZE) return source_.size_;
    if (place < 0) return AVERROR(EINVAL);
    at_ = place;
    return place;
}

}  // namespace engine
