// Takes a film apart on a thread of its own and keeps a few pictures ahead. It never calls back: who shows the film
// asks.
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
    // Known once it is ready.
    int width() const { return width_; }
    int height() const { return height_; }
    double length() const { return length_; }  // as the film states it, until it was seen to its end
    // The sound of track 0, whole; empty when it has none.
    const std::vector<float>& samples() const { return samples_; }
    static constexpr int channels = 2, frequency = 44100;

    // The latest picture up to `time`, none when there is no newer one.
    std::optional<Picture> Take(double time);
    bool ended() const { return ended_; }
    // Decodes from the beginning again.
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
