#include "client/gui/windows/CSGUIVisibleModule.h"

#include "client/ui/screen/SafeAreaAdapter.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void CSGUIVisibleModule::SetVisible(bool flag) {
    if (flag != std::exchange(m_IsVisible, flag) && m_GameObject) Apply(*m_GameObject, m_HideType, flag);
}

void CSGUIVisibleModule::Apply(SceneObject& go, HideType hideType, bool flag) {
    Transform& place = go.transform();
    switch (hideType) {
        case HideType::scale:
            return place.SetLocalScale(flag ? Vec3::one : Vec3::zero);
        case HideType::position:
            return place.SetLocalPosition(place.localPosition() + (flag ? OUT_OF_VIEW_3D : -OUT_OF_VIEW_3D));
        case HideType::canvas:
            return SetCanvasEnable(go, flag);
        case HideType::active:
            return go.SetActive(flag);
        case HideType::targetPosition:
            return place.SetLocalPosition(flag ? SafeAreaAdapter::ShiftOf(go) : TargetPosition);
    }
}

void CSGUIVisibleModule::SetCanvasEnable(SceneObject& go, bool flag) {
    if (!go.GetComponent<Canvas>()) {
        go.AddComponent<Canvas>();
        go.GetOrAddComponent<GraphicRaycaster>();
    }
    // Under an inactive parent nothing counts as active: all of them.
    for (Canvas* canvas : go.GetComponentsInChildren<Canvas>(!go.activeInHierarchy())) canvas->SetEnabled(flag);
}

}  // namespace client
