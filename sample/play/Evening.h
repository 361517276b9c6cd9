// One evening in the valley, played by touches and keys alone: for `./run --offscreen`, and for the test that the game
// can be played from the first click to the last.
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
    // From this scene to the end, or until `until` would begin. The server has to have the hero where it starts: it is
    // started with the same name. Throws BadArgument where there is no such scene.
    static Sequence Play(const std::string& from, const std::string& until = "");
    static Sequence Login();
    static Sequence GoTo(int place);  // of the map's list
    static Sequence Way();            // from the village to the meadow

private:
    static Sequence Village();
    static Sequence Fight();
    static Sequence Ride();
    static Sequence Boss();
    static Sequence End();
};

}  // namespace sample
