// The scenes that must exist before any content is available: "Start", "FirstInstall" and "Loading".
//
//     StartScenes::Install();
//     Scenes::Load("Start");          // the client is running now
//
// Scenes of the same names in the content replace them.
#pragma once

namespace client {

class StartScenes {
public:
    static void Install();
};

}  // namespace client
