#include "engine/video/VideoDecoder.h"

#include "engine/core/Errors.h"
#include "engine/video/FilmSound.h"
#include "engine/video/FilmStream.h"
#include "engine/video/FrameScaler.h"

namespace engine {

constexpr size_t picturesAhead = 6;
constexpr int largestSide = 4096;

VideoDecoder::VideoDecoder(std::string address) : address_(std::move(address)) {
    thread_ = std::thread([this] { Run(); });
}

VideoDecoder::~VideoDecoder() {
    {
        std::scoped_lock guard(lock_);
        stop_ = true;
    }
    changed_.notify_all();
    thread_.join();
}

std::string VideoDecoder::error() const {
    std::scoped_lock guard(lock_);
    return error_;
}

void VideoDecoder::Run() {
    try {
        av_log_set_level(AV_LOG_QUIET);
        FilmSource source(address_, stop_);
        samples_ = ReadFilmSound(source, stop_);
        for (bool again = true; again;) {
            Decode(source);
            std::unique_lock guard(lock_);
            ended_ = !rewind_;
            changed_.wait(guard, [this] { return stop_ || rewind_; });
            again = !stop_;
            rewind_ = false;
        }
    } catch (const std::exception& e) {
        std::scoped_lock guard(lock_);
        error_ = e.what();
        state_ = State::Failed;
    }
}

void VideoDecoder::Decode(FilmSource& source) {
    FilmStream stream(source, AVMEDIA_TYPE_VIDEO);
    if (!stream.isThere()) throw FormatError("it has no video stream");
    const int quarterTurns = stream.quarterTurns();
    const bool isOnItsSide = quarterTurns % 2 == 1;
    if (state_ == State::Opening) {
        const AVCodecContext& codec = stream.codec();
        if (codec.width < 1 || codec.height < 1 || codec.width > largestSide || codec.height > largestSide)
            throw FormatError(fmt::format("a size of {}x{} pixels is not supported", codec.width, codec.height));
        width_ = isOnItsSide ? codec.height : codec.width;
        height_ = isOnItsSide ? codec.width : codec.height;
        length_ = stream.statedLength();
    }
    FrameScaler scaler(isOnItsSide ? height_ : width_, isOnItsSide ? width_ : height_, quarterTurns);
    double end = double(samples_.size()) / channels / frequency;
    const bool isWhole = stream.ForEachFrame([&](const AVFrame& frame, double time, double length) {
        end = std::max(end, time + length);
        return Keep({time, scaler.PictureOf(frame)});
    });
    if (isWhole) length_ = end;  // the exact length, now that every frame has been decoded
    if (!stop_ && state_ != State::Ready) throw FormatError("no frame could be decoded");
}

// Queues a decoded picture, waiting while the queue is full. Returns false if decoding should stop or start again.
bool VideoDecoder::Keep(Picture picture) {
    if (picture.pixels.empty()) return !stop_;
    std::unique_lock guard(lock_);
    changed_.wait(guard, [this] { return stop_ || rewind_ || pictures_.size() < picturesAhead; });
    if (stop_ || rewind_) return false;
    pictures_.push_back(std::move(picture));
    state_ = State::Ready;
    return true;
}

std::optional<VideoDecoder::Picture> VideoDecoder::Take(double time) {
    std::optional<Picture> latest;
    std::scoped_lock guard(lock_);
    while (!pictures_.empty() && pictures_.front().time <= time) {
        latest = std::move(pictures_.front());
        pictures_.pop_front();
    }
    if (!latest) return latest;
    wasSeen_ = true;
    changed_.notify_all();
    return latest;
}

void VideoDecoder::Rewind() {
    {
        std::scoped_lock guard(lock_);
        // No picture was taken since the beginning, so there is nothing to rewind.
        if (!std::exchange(wasSeen_, false)) return;
        rewind_ = true;
        ended_ = false;
        pictures_.clear();
    }
    changed_.notify_all();
}

}  // namespace engine
