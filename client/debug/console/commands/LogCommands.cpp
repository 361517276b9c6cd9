// Commands that hide the user interface, set logging options and dump state to the log.
#include "client/assets/pools/PoolManager.h"
#include "client/assets/pools/TransformPool.h"
#include "client/chat/service/ChatConfiguration.h"
#include "client/chat/service/ChatInterface.h"
#include "client/debug/SceneRoots.h"
#include "client/debug/console/DebugTexts.h"
#include "client/debug/console/Receivers.h"
#include "client/frame/log/GameLogger.h"
#include "client/gui/kit/CSGUIManager.h"
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"

namespace client {
namespace {

using Console = BriskDebugTCP;
using Args = DebugArguments;

void ShowInterface(Console&, const Args& args) {
    const std::string& choice = args.Text(1);
    CSGUIManager* root = CSGUIManager::Instance();
    if (root && (choice == "1" || choice == "0"))
        root->transform().SetLocalScale(choice == "1" ? Vec3::one : Vec3::zero);
}

void LogPools(Console&, const Args&) {
    std::string text;
    for (const auto& [name, pool] : PoolManager::Pools()) {
        if (!pool) continue;
        text += fmt::format("pool.dumpInActive : {}\n", name);
        for (const auto& copies : pool->PrefabPools()) {
            text += fmt::format("\t{} ; count = {}\n", copies->prefabPoolName, copies->despawned().size());
            for (const Ref<Transform>& copy : copies->despawned())
                if (copy) text += fmt::format("\t\t{}\n", copy->name());
        }
    }
    LogWarning("{}", text);
}

std::string PathOf(const Transform& place) {
    return place.parent() ? PathOf(*place.parent()) + "/" + place.name() : place.name();
}

// Lists each camera once, including inactive ones.
void LogCameras(Console&, const Args&) {
    for (const SceneObject* root : SceneRoots())
        for (const Camera* camera : root->GetComponentsInChildren<Camera>(true)) {
            LogError("nodeTree:{}", PathOf(camera->transform()));
            LogError("enable:{}", TrueOrFalse(camera->enabled()));
            LogError("isActiveAndEnabled:{}", TrueOrFalse(camera->activeAndEnabled()));
            LogError("gameObjectActive:{}", TrueOrFalse(camera->sceneObject().activeSelf()));
            LogError("Tag:{}", camera->sceneObject().tag());
        }
}

}  // namespace

BriskDebugGUICommandReceiver::BriskDebugGUICommandReceiver()
    : CommandReceiver({{"ui.visible", ShowInterface}, {"ui.active", ShowInterface}}) {}

BriskDebugLogMessageCommandReceiver::BriskDebugLogMessageCommandReceiver()
    : CommandReceiver({
          {"logIO", [](Console&, const Args& args) { GameLogger::sLogIO = args.Text(1) == "1"; }},
          {"pool.dumpInActive", LogPools},
          {"transformPool.dump",
           [](Console&, const Args&) { LogWarning("transformPool.dump:\n{}", TransformPool::GetAllDebugMessage()); }},
          {"show.allCameraState", LogCameras},
          {"chatSystem.debugLogType",
           [](Console&, const Args& args) { ChatSystemUtls::debugLogType = args.Number<int>(1); }},
          {"chatSystem.dumpMessageBuffer", [](Console&, const Args&) { ChatConfiguration::DumpMessageBuffer(); }},
      }) {}

}  // namespace client
