#include "sample/program/Options.h"

#include "engine/core/Errors.h"
#include "engine/text/Text.h"

namespace sample {

const char* Options::usage() {
    return "--offscreen          play without a screen\n"
           "--seconds N          stop after N seconds\n"
           "--shots FOLDER       leave a PNG for every second\n"
           "--size WIDTHxHEIGHT  of the picture, 1280x720 by default\n"
           "--scene NAME         open one sample scene instead of the game\n"
           "--evening NAME       a hand plays the evening from this scene on: Login, Village, Way, Fight, Ride, Boss, "
           "End\n"
           "--until NAME         end where this scene begins; fails when it doesn't come or nobody is to be seen\n"
           "--list               name the sample scenes\n"
           "--shipped FOLDER     what came with the program, its AppConfig.json and first bundles; default: shipped\n"
           "--data FOLDER        what it writes, downloads too; default: userdata\n";
}

Options Options::Read(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        std::string word = words[i];
        auto value = [&]() -> std::string {
            if (++i == count) throw engine::BadArgument(fmt::format("{} needs a value", word));
            return words[i];
        };
        auto number = [&](const std::string& text) {
            std::optional<float> parsed = engine::ParseNumber<float>(text);
            if (!parsed || *parsed <= 0)
                throw engine::BadArgument(fmt::format("{} needs a number above 0, not \"{}\"", word, text));
            return *parsed;
        };
        if (word == "--offscreen")
            options.offscreen = true;
        else if (word == "--list")
            options.list = true;
        else if (word == "--help")
            options.help = true;
        else if (word == "--scene")
            options.scene = value();
        else if (word == "--evening")
            options.evening = value();
        else if (word == "--until")
            options.until = value();
        else if (word == "--shots")
            options.shots = value();
        else if (word == "--shipped")
            options.shipped = value();
        else if (word == "--data")
            options.data = value();
        else if (word == "--seconds")
            options.seconds = number(value());
        else if (word == "--size") {
            std::vector<std::string> sides = engine::Split(value(), 'x');
            if (sides.size() != 2) throw engine::BadArgument("--size looks like 1280x720");
            options.width = int(number(sides[0]));
            options.height = int(number(sides[1]));
        } else {
            throw engine::BadArgument(fmt::format("\"{}\" is unknown; --help lists what there is", word));
        }
    }
    return options;
}

}  // namespace sample
