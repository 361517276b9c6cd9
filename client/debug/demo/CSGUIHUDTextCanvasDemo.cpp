#include "client/debug/demo/CSGUIHUDTextCanvasDemo.h"

#include "client/assets/pools/PoolManager.h"
#include "client/assets/pools/SpawnPoolCreator.h"
#include "client/files/DataLoader.h"
#include "client/frame/GameFrame.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"

namespace client {

void CSGUIHUDTextCanvasDemo::Awake() {
    PoolSystemLocator::Provide(std::make_shared<SpawnPoolCreatorMMORPG>());
    for (const Ref<Camera>& each : UICameras)
        if (each) GameFrame::UICamera.AddCamera(each.get());
    GameFrame::SetMainMapCameraRoot(this);
    DataLoader::loadFromBundle = false;
}

// Makes the pool keep all texts that have disappeared. Waits a second, since the pool doesn't exist at the start.
Sequence CSGUIHUDTextCanvasDemo::KeepTexts() {
    co_await Seconds(1);
    const SpawnPool* pool = PoolManager::FindSpawnPool(PreDefinedSpawnPools::HUDText);
    if (!pool) co_return;
    for (const auto& copies : pool->PrefabPools()) {
        copies->culling.cullDespawned = false;
        copies->culling.cullDelay = 0;
    }
}

void CSGUIHUDTextCanvasDemo::OnGUI() {
    BeginRow();
    Label("输入参数");
    numberVal = TextField(numberVal, Vec2{120, 0});
    EndRow();
    BeginRow();
    sendDir = Toggle(sendDir, "是否带朝向");
    EndRow();
    const CSGUIHUDTextCanvas* canvas = CSGUIHUDTextCanvas::Instance();
    if (!canvas) return;
    for (size_t i = 0; i < canvas->SpriteTextPrefabsData.size(); ++i) {
        const HUDControllerPrefab& kind = canvas->SpriteTextPrefabsData[i];
        if (Button(kind.prefab ? kind.prefab->name() : "")) Spawn(int(kind.type));
    }
}

void CSGUIHUDTextCanvasDemo::Spawn(int which) const {
    CSGUIHUDTextCanvas* canvas = CSGUIHUDTextCanvas::Instance();
    if (!canvas) return;
    for (const Ref<Transform>& target : targets) {
        if (!target || !target->sceneObject().activeInHierarchy()) continue;
        const Vec3 away = player && sendDir ? (target->position() - player->position()).normalized() : Vec3();
        canvas->SpawnSpriteText(which, target->position(), numberVal, away, 0);
    }
}

}  // namespace client
