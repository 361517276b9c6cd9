// Measures how long the player waits, how evenly the game runs and how much it draws; `./run` prints the result at the
// end. The time of the drawing device is left out: without a graphics card it would outweigh everything else.
//
//     Times times(world, device);    // once the engine is installed
//     times.BeginFrame();
//     world.Frame(seconds);
//     times.EndFrame();
//     times.NotePicture();           // counts what was drawn; call it after every frame that may have been drawn
//     fmt::print("{}", times.Tell());
#pragma once

#include "engine/core/World.h"
#include "sample/program/TimedDevice.h"

namespace sample {

using namespace engine;

class Times {
public:
    Times(World& world, const TimedDevice& device);
    void BeginFrame();
    void EndFrame();
    void NotePicture();
    std::string Tell() const;

private:
    struct Frames {
        std::vector<float> milliseconds;
        float longest = 0;
        Phase reason = Phase::Begin;  // the phase that took most of the longest frame
        void Add(float length, Phase most);
        std::string Tell() const;
    };
    struct Picture {
        int64_t calls = 0, triangles = 0;
    };
    struct Map {
        std::string name;
        double begin = 0, ready = 0;  // when loading began and ended, in seconds
        Frames loading, playing;
        Picture largest;
    };
    void Stamp(Phase phase);
    bool IsLoadingMap();
    void NoteMap(float length, Phase most);

    double Now() const { return Time::realTime() - device_.seconds(); }

    const TimedDevice& device_;
    const double begin_;
    double last_ = 0, login_ = 0;
    std::array<float, size_t(Phase::Count)> spent_{};  // milliseconds of each phase in this frame
    // draw calls and triangles that the device had counted up to the last frame
    Picture drawn_;
    Frames start_;  // frames before the login window
    std::vector<Map> maps_;
};

}  // namespace sample
