#include "client/scene/SceneTypes.h"

#include "client/app/StartSteps.h"
#include "client/scene/TeleportModel.h"

namespace client {

void RegisterSceneTypes() {
    StartSteps::Provide("TeleportModel::InitData", [] { TeleportModel::Instance().InitData(); });
}

}  // namespace client
