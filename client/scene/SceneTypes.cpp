#include "client/scene/SceneTypes.h"

#include "client/app/StartSteps.h"
#include "client/scene/SceneDefault.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/paths/TeleportModel.h"

namespace client {

void RegisterSceneTypes() {
    Register<SceneDefault>("SceneDefault");
    SceneDefault::DeclareNames();
    RegisterSceneCameraTypes();
    StartSteps::Provide("SceneDefault::Initialize", SceneDefault::Initialize);
    StartSteps::Provide("TeleportModel::InitData", [] { TeleportModel::Instance().InitData(); });
}

}  // namespace client
