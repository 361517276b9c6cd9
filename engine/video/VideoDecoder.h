// Decodes a video: its pictures and its sound on a thread each, both only a little ahead. It never calls back: the caller
// polls it.
#pragma once

#include <condition_variable>
#include <thread>

#include "engine/render/Image.h"

namespace engine {

class FilmSource;

class VideoDecoder {
public:
    struct Picture {
        double time = 0;
        std::vector<uint8_t> pixels;  // rows from the bottom up
    };
    enum class State { Opening, Ready, Failed };  // Ready: the video can begin at once

    explicit VideoDecoder(std::string address);
    ~VideoDecoder();

    State state() const { return state_; }
    std::string error() const;
    // Valid once the state is Ready.
    int width() const { return width_; }
    int height() const { return height_; }
    bool hasSound() const;
    // The video's length in seconds, as its header states it; exact once the whole video has been decoded.
    double length() const { return length_; }

    // Returns the newest picture that is due at `time` (in seconds). Returns nothing if no further picture has become
    // due since the last call. Forgets the sound before that time.
    std::optional<Picture> Take(double time);
    static constexpr int channels = 2, frequency = 44100;
    // Reads sound from the sample `next` on, counted per channel, and moves `next` behind it. Returns the number of
    // samples in all channels; 0 if not all that is wanted has been decoded yet.
    size_t ReadSound(int64_t& next, std::span<int16_t> samples) const;

    // Returns whether the video has to wait, because its server is too slow. Once it waits, it should go on only when
    // there is enough for more than a moment; `waits` says whether it does.
    bool MustWait(bool waits) const;
    bool ended() const;
    // Starts again from the beginning of the video.
    void Rewind();

private:
    struct Track {
        std::thread thread;
        double end = 0;  // up to which time it has been decoded
        bool isWhole = false;
    };

    void Run(Track& track, void (VideoDecoder::*decode)(int round));
    void DecodePictures(int round);
    void DecodeSound(int round);
    bool Keep(Picture picture, double end, int round);
    bool Keep(std::span<const int16_t> samples, int round);
    bool IsShort(bool waits) const;
    void NoteReady();

    std::atomic<State> state_ = State::Opening;
    int width_ = 0, height_ = 0;
    std::atomic<double> length_ = 0;
    std::atomic<bool> stop_ = false;
    std::unique_ptr<FilmSource> source_;

    mutable std::mutex lock_;
    std::condition_variable changed_;
    std::string error_;
    int round_ = 0;  // counts how often the video was rewound
    bool wasSeen_ = false;
    std::deque<Picture> pictures_;
    std::deque<int16_t> samples_;
    int64_t forgotten_ = 0;  // how many samples per channel came before those in `samples_`
    Track seen_, heard_;
};

}  // namespace engine
