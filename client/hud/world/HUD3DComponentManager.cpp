#include "client/hud/world/HUD3DComponentManager.h"

#include "client/frame/MsgDispatcher.h"
#include "client/render/ShownCamera.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace client {

void HUD3DComponentManager::Awake() {
    TakeTemplates(PreDefinedSpawnPools::HUD3D);
    if (m_HUD3DComponent2DTitleAsset) HUD3DComponent2DTitle::InitStaticFields(m_HUD3DComponent2DTitleAsset);
}

HUD3DComponent* HUD3DComponentManager::LinkActor(IHUDComponentTarget& target, int index) {
    HUD3DComponent* made = LinkHUDTarget(target, index);
    if (made) made->LinkID = index;
    return made;
}

// ---- each frame

void HUD3DComponentManager::Update() {
    if (m_UpdatingHUDComponent.empty() || !Input::IsMouseDown(0)) return;
    const Camera* camera = ShownCamera();
    RaycastHit hit;
    if (!camera || !Physics::Raycast(camera->ScreenRay(Input::mousePosition()), 1000, hit)) return;
    SceneObject& met = hit.collider->sceneObject();
    if (met.GetComponentInParent<HUD3DComponent>())
        MsgDispatcher::SendMessage(GlobalEventType::EVT_CLICK_HUD3D_BUTTON, {&met});
}

void HUD3DComponentManager::LateUpdate() {
    const Camera* camera = ShownCamera();
    if (!camera) return;
    m_HUDMaxScale = scaleForFovCurve.Evaluate(camera->fieldOfView);
    ForEachLinked([&](HUD3DComponent& sign) {
        if (sign.enabled()) sign.OnLateUpdate(*camera, *this);
    });
}

}  // namespace client
