/*
 * Turns the words of the command line into an Options value and holds the help text that describes
 * them. Read goes through the words once from left to right; an option with a value takes the next
 * word too, so the loop index is shared with the helper that fetches it. An unknown word, a
 * missing value or a malformed number ends the reading with BadArgument, so a caller gets a
 * complete Options or none.
 */
#include "sample/program/Options.h"

#include "engine/core/Errors.h"
#include "engine/text/Text.h"

namespace sample {

const char* Options::usage() {
    return "--offscreen          runs without a display\n"
           "--seconds N          ends after N seconds\n"
           "--shots FOLDER       saves a PNG every second\n"
           "--size WIDTHxHEIGHT  size of the picture, 1280x720 by default\n"
           "--scene NAME         shows one of the engine's sample scenes instead of the game\n"
           "--evening NAME       plays automatically from this scene on: Login, Village, Way, Fight, Ride, Boss, End\n"
           "--until NAME         ends when this scene begins; fails if it isn't reached or no player is visible\n"
           "--list               lists the sample scenes\n"
           "--shipped FOLDER     folder with the installed AppConfig.json and bundles, \"shipped\" by default\n"
           "--data FOLDER        folder for downloads and settings, \"userdata\" by default\n";
}

// Starts at 1 because the first word is the program's own name. Fields whose option is absent keep
// the defaults from the struct, and an option given twice keeps its last value. --help just sets a
// flag: the words after it are still read and can still throw.
Options Options::Read(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        std::string word = words[i];
        // Moves the loop's own index on, so the loop doesn't read the value again as an option.
        // The next word is taken as it is, even if it begins with dashes: "--scene --list" asks
        // for a scene named "--list".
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
            // "1280x720" splits into "1280" and "720". "1280" gives one part and "1x2x3" three,
            // and both are refused before a side is read.
            std::vector<std::string> sides = engine::Split(value(), 'x');
            if (sides.size() != 2) throw engine::BadArgument("--size needs a width and height, such as 1280x720");
            options.width = int(number(sides[0]));
            options.height = int(number(sides[1]));
        } else {
            throw engine::BadArgument(fmt::format("unknown option \"{}\"; run with --help to see all options", word));
        }
    }
    return options;
}

}  // namespace sample
