// Decodes a video on its own thread, a few pictures ahead. It never calls back: the caller polls it.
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
    enum class State { Opening, Ready, Failed };

    explicit VideoDecoder(std::string address);
    ~VideoDecoder();

    State state() const { return state_; }
    std::string error() const;
    // Valid once the state is Ready.
    int width() const { return width_; }
    int height() const { return height_; }
    // The video's length in seconds, as its header states it; exact once the whole video has been decoded.
    double length() const { return length_; }
    // The complete sound track, interleaved; empty if the video has no sound.
    const std::vector<float>& samples() const { return samples_; }
    static constexpr int channels = 2, frequency = 44100;

    // Returns the newest picture that is due at `time` (in seconds). Returns nothing if no further picture has become
    // due since the last call.
    std::optional<Picture> Take(double time);
    bool ended() const { return ended_; }
    // Starts again from the beginning of the video.
    void Rewind();

private:
    void Run();
    void Decode(FilmSource& source);
    bool Keep(Picture picture);

    const std::string address_;
    std::atomic<State> state_ = State::Opening;
    std::atomic<bool> ended_ = false;
    int width_ = 0, height_ = 0;
    std::atomic<double> length_ = 0;
    std::vector<float> samples_;

    mutable std::mutex lock_;
    std::condition_variable changed_;
    std::deque<Picture> pictures_;
    std::string error_;
    std::atomic<bool> stop_ = false;
    bool rewind_ = false, wasSeen_ = false;
    std::thread thread_;
};

}  // namespace engine
