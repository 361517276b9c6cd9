// What `./run` and `client` can be told.
#pragma once

#include "engine/Common.h"

namespace sample {

struct Options {
    std::string shipped = "shipped", data = "userdata";
    std::string scene;    // a sample scene instead of the game
    std::string evening;  // from this scene on a hand plays by itself
    std::string until;    // ends where this one would begin, and fails unless people are to be seen there
    std::string shots;    // a PNG for every second goes here
    float seconds = 0;    // 0: until somebody closes the window
    int width = 1280, height = 720;
    bool offscreen = false, list = false, help = false;

    static Options Read(int count, char** words);  // throws BadArgument
    static const char* usage();
};

}  // namespace sample
