#include "engine/video/VideoDecoder.h"

#include "engine/core/Errors.h"
#include "engine/video/FilmSound.h"
#include "engine/video/FilmStream.h"
#include "engine/video/FrameScaler.h"

namespace engine {

constexpr int largestSide = 4096;
constexpr size_t picturesAhead = 4;
constexpr size_t second = size_t(VideoDecoder::frequency) * VideoDecoder::channels;  // of sound
constexpr size_t soundAhead = 3 * second;

VideoDecoder::VideoDecoder(std::string address) : source_(std::make_unique<FilmSource>(std::move(address), stop_)) {
    av_log_set_level(AV_LOG_QUIET);
    seen_.thread = std::thread([this] { Run(seen_, &VideoDecoder::DecodePictures); });
    heard_.thread = std::thread([this] { Run(heard_, &VideoDecoder::DecodeSound); });
}

VideoDecoder::~VideoDecoder() {
    {
        std::scoped_lock guard(lock_);
        stop_ = true;
    }
    changed_.notify_all();
    seen_.thread.join();
    heard_.thread.join();
}

// ---- on the threads of the tracks

// Decodes a track, and again from its beginning whenever the video is rewound.
void VideoDecoder::Run(Track& track, void (VideoDecoder::*decode)(int round)) {
    try {
        std::unique_lock guard(lock_);
        while (!stop_) {
            const int round = round_;
            guard.unlock();
            (this->*decode)(round);
            guard.lock();
            track.isWhole = round == round_;
            if (seen_.isWhole && heard_.isWhole) length_ = std::max(seen_.end, heard_.end);
            NoteReady();
            changed_.wait(guard, [&] { return stop_ || round != round_; });
        }
    } catch (const std::exception& e) {
        std::scoped_lock guard(lock_);
        if (state_.exchange(State::Failed) != State::Failed) error_ = e.what();
    }
}

void VideoDecoder::DecodePictures(int round) {
    FilmStream stream(*source_, AVMEDIA_TYPE_VIDEO);
    if (!stream.isThere()) throw FormatError("it has no video stream");
    const int quarterTurns = stream.quarterTurns();
    const bool isOnItsSide = quarterTurns % 2 == 1;
    if (width_ == 0) {
        const AVCodecContext& codec = stream.codec();
        if (codec.width < 1 || codec.height < 1 || codec.width > largestSide || codec.height > largestSide)
            throw FormatError(fmt::format("a size of {}x{} pixels is not supported", codec.width, codec.height));
        width_ = isOnItsSide ? codec.height : codec.width;
        height_ = isOnItsSide ? codec.width : codec.height;
        length_ = stream.statedLength();
    }
    FrameScaler scaler(isOnItsSide ? height_ : width_, isOnItsSide ? width_ : height_, quarterTurns);
    bool isSeen = false;
    stream.ForEachFrame([&](const AVFrame& frame, double time, double length) {
        Picture picture{time, scaler.PictureOf(frame)};
        if (picture.pixels.empty()) return !stop_;
        isSeen = true;
        return Keep(std::move(picture), time + length, round);
    });
    if (!stop_ && !isSeen) throw FormatError("no frame could be decoded");
}

void VideoDecoder::DecodeSound(int round) {
    FilmStream stream(*source_, AVMEDIA_TYPE_AUDIO);
    if (!stream.isThere()) return;
    FilmSound sound;
    size_t count = 0;
    const auto keep = [&](const std::vector<int16_t>& samples) {
        count += samples.size();
        return Keep(samples, round);
    };
    stream.ForEachFrame([&](const AVFrame& frame, double time, double) {
        // Silence stands for damaged parts, and for the time before a sound that begins later than the picture.
        constexpr double noticed = 0.1;
        while (time < stream.statedLength() && time * second > double(count) + noticed * second)
            if (!keep(std::vector<int16_t>(second / 10))) return false;
        return keep(sound.SamplesOf(frame));
    });
}

// Queues a decoded picture, waiting while the queue is full. Returns false if decoding should stop or start again.
bool VideoDecoder::Keep(Picture picture, double end, int round) {
    std::unique_lock guard(lock_);
    changed_.wait(guard, [&] { return stop_ || round != round_ || pictures_.size() < picturesAhead; });
    if (stop_ || round != round_) return false;
    pictures_.push_back(std::move(picture));
    seen_.end = std::max(seen_.end, end);
    NoteReady();
    return true;
}

// The same for sound.
bool VideoDecoder::Keep(std::span<const int16_t> samples, int round) {
    std::unique_lock guard(lock_);
    changed_.wait(guard, [&] { return stop_ || round != round_ || samples_.size() < soundAhead; });
    if (stop_ || round != round_) return false;
    samples_.insert(samples_.end(), samples.begin(), samples.end());
    heard_.end = double(forgotten_) / frequency + double(samples_.size()) / second;
    NoteReady();
    return true;
}

void VideoDecoder::NoteReady() {
    if (state_ == State::Opening && !pictures_.empty() && !IsShort(true)) state_ = State::Ready;
}

bool VideoDecoder::IsShort(bool waits) const {
    const bool isSilent = heard_.isWhole && heard_.end == 0;
    if (isSilent) return pictures_.empty() && !seen_.isWhole;
    return !heard_.isWhole && samples_.size() < soundAhead / (waits ? 2 : 4);
}

// ---- on the main thread

std::string VideoDecoder::error() const {
    std::scoped_lock guard(lock_);
    return error_;
}

bool VideoDecoder::hasSound() const {
    std::scoped_lock guard(lock_);
    return heard_.end > 0;
}

bool VideoDecoder::MustWait(bool waits) const {
    std::scoped_lock guard(lock_);
    return IsShort(waits);
}

bool VideoDecoder::ended() const {
    std::scoped_lock guard(lock_);
    return seen_.isWhole && heard_.isWhole;
}

std::optional<VideoDecoder::Picture> VideoDecoder::Take(double time) {
    std::optional<Picture> latest;
    std::scoped_lock guard(lock_);
    while (!pictures_.empty() && pictures_.front().time <= time) {
        latest = std::move(pictures_.front());
        pictures_.pop_front();
    }
    // The last sound is kept, since it may be read again after a pause.
    constexpr double kept = 0.5;
    const int64_t old = int64_t((time - kept) * frequency) - forgotten_;
    const int64_t count = std::clamp<int64_t>(old, 0, int64_t(samples_.size()) / channels);
    samples_.erase(samples_.begin(), samples_.begin() + count * channels);
    forgotten_ += count;
    wasSeen_ = true;
    changed_.notify_all();
    return latest;
}

size_t VideoDecoder::ReadSound(int64_t& next, std::span<int16_t> samples) const {
    std::scoped_lock guard(lock_);
    next = std::max(next, forgotten_);
    const int64_t left = int64_t(samples_.size()) - (next - forgotten_) * channels;
    const int64_t count = std::min(int64_t(samples.size()), left);
    if (count <= 0 || (count < int64_t(samples.size()) && !heard_.isWhole)) return 0;
    std::copy_n(samples_.end() - left, count, samples.begin());
    next += count / channels;
    return size_t(count);
}

void VideoDecoder::Rewind() {
    {
        std::scoped_lock guard(lock_);
        // Nothing was taken since the beginning, so there is nothing to rewind.
        if (!std::exchange(wasSeen_, false)) return;
        ++round_;
        pictures_.clear();
        samples_.clear();
        forgotten_ = 0;
        seen_.end = heard_.end = 0;
        seen_.isWhole = heard_.isWhole = false;
    }
    changed_.notify_all();
}

}  // namespace engine
