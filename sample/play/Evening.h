// Plays one evening in the valley by touches and keys alone, for `./run --offscreen` and for the test that the game can
// be played from the first click to the last.
//
//     SequenceHandle evening = RunSequence(Evening::Play("Login"));
#pragma once

#include "sample/play/Hand.h"

namespace sample {

class Evening {
public:
    struct Scene {
        const char* name;
        Sequence (*play)();
    };
    static const std::vector<Scene>& scenes();
    // Plays from the scene `from` to the end, or to the beginning of the scene `until`. The server must have been
    // started with the same scene, so that the hero begins in the right place. Throws BadArgument if there is no such
    // scene.
    static Sequence Play(const std::string& from, const std::string& until = "");
    static Sequence Login();
    static Sequence GoTo(int place);  // walks to a place in the area map's list, given by its number
    static Sequence Way();            // walks from the village to the meadow

private:
    static Sequence Village();
    static Sequence Fight();
    static Sequence Ride();
    static Sequence Boss();
    static Sequence End();
};

}  // namespace sample
