// The scenes that must exist before any content is there: "Start", "FirstInstall" and "Loading".
//
//     StartScenes::Install();
//     Scenes::Load("Start");          // and the client runs
//
// Scenes of the same names in the content win.
#pragma once

namespace client {

class StartScenes {
public:
    static void Install();
};

}  // namespace client
