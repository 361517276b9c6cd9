#include "client/gui/windows/CSGUIVisibleModule.h"

#include "client/gui/screen/SafeAreaAdapter.h"
#include "client/ui/transitions/UITransitionBriskBehaviour.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Dropdown.h"

namespace client {

// One that is still on its way would come back. Who plays back to the beginning arrives there. What designers described
// (DOTweenBuilder) goes by the object, all else by its transform.
static void Arrive(const SceneObject& go) {
    for (const Object* moved : std::initializer_list<const Object*>{&go.transform(), &go})
        for (const Tween& each : Tweens::Matching({.target = moved}))
            if (each.isPlaying()) each.isBackward() ? each.Rewind() : each.Complete();
    for (UITransitionBriskBehaviour* each : go.GetComponents<UITransitionBriskBehaviour>()) each->Arrive();
}

// Nobody writes where nothing is seen, keys press nothing there, and an open list lies outside its window.
static void EndInput(const SceneObject& go) {
    for (Dropdown* each : go.GetComponentsInChildren<Dropdown>()) each->Close();
    EventSystem* events = EventSystem::current();
    const SceneObject* selected = events ? events->selected() : nullptr;
    if (selected && selected->transform().IsChildOf(go.transform())) events->SetSelected(nullptr);
}

// Whoever hears that it has arrived, or that his text is written, may show or hide it, too: it isn't hidden yet.
void CSGUIVisibleModule::SetVisible(bool flag) {
    if (!flag && m_IsVisible && m_GameObject) Arrive(*m_GameObject);
    if (!flag && m_IsVisible && m_GameObject) EndInput(*m_GameObject);
    if (flag != std::exchange(m_IsVisible, flag) && m_GameObject) Apply(*m_GameObject, m_HideType, flag);
}

void CSGUIVisibleModule::Apply(SceneObject& go, HideType hideType, bool flag) {
    Transform& place = go.transform();
    if (!flag) Arrive(go);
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
