// The command line options of `client`, which `./run` passes on.
#pragma once

#include "engine/Common.h"

namespace sample {

struct Options {
    std::string shipped = "shipped", data = "userdata";
    std::string scene;    // a sample scene instead of the game
    std::string evening;  // the game plays itself from this scene on
    // the program ends when the automatic play reaches this scene; fails if no people are visible there
    std::string until;
    std::string shots;  // folder for a PNG of every second
    float seconds = 0;  // how long the program runs; 0: until the window is closed
    int width = 1280, height = 720;
    bool offscreen = false, list = false, help = false;

    static Options Read(int count, char** words);  // reads the command line; throws BadArgument if it is invalid
    static const char* usage();
};

}  // namespace sample
