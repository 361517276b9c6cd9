// All rooms of the client at once: the classes that scenes, templates and scripts know by name. Once, after
// `InstallEngine` and before the first scene.
//
//     InstallClient();
//     StartScenes::Install();
//     Scenes::Load("Start");
#pragma once

namespace client {

void InstallClient();

}  // namespace client
