#include "client/gui/windows/CSGUIVisibleModule.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void CSGUIVisibleModule::SetVisible(bool flag) {
    if (flag == std::exchange(m_IsVisible, flag) || !m_GameObject) return;
    Transform& place = m_GameObject->transform();
    switch (m_HideType) {
        case HideType::scale:
            return place.SetLocalScale(flag ? Vec3::one : Vec3::zero);
        case HideType::position:
            return place.SetLocalPosition(place.localPosition() + (flag ? OUT_OF_VIEW_3D : -OUT_OF_VIEW_3D));
        case HideType::canvas:
            return SetCanvasEnable(flag);
        case HideType::active:
            return m_GameObject->SetActive(flag);
        case HideType::targetPosition:
            return place.SetLocalPosition(flag ? Vec3::zero : TargetPosition);
    }
}

void CSGUIVisibleModule::SetCanvasEnable(bool flag) const {
    if (!m_GameObject->GetComponent<Canvas>()) {
        m_GameObject->AddComponent<Canvas>();
        m_GameObject->GetOrAddComponent<GraphicRaycaster>();
    }
    for (Canvas* canvas : m_GameObject->GetComponentsInChildren<Canvas>()) canvas->SetEnabled(flag);
}

}  // namespace client
