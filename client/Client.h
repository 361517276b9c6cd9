// Registers the classes of all client modules, so that scenes, templates and scripts can use them by name. Call it
// once, after `InstallEngine` and before the first scene.
//
//     InstallClient();
//     StartScenes::Install();
//     Scenes::Load("Start");
#pragma once

namespace client {

void InstallClient();

}  // namespace client
