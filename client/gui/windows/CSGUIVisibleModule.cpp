#include "client/gui/windows/CSGUIVisibleModule.h"

#include "client/gui/screen/SafeAreaAdapter.h"
#include "client/ui/display/OnlyWhileShown.h"
#include "client/ui/transitions/UITransitionBriskBehaviour.h"
#include "engine/tween/TweensBelow.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TweenAnimation.h"
#include "engine/ui/controls/Dropdown.h"

namespace client {

// Finishes running tweens and transitions, which would otherwise move the hidden window back into view. Until the window
// is shown, all of them wait: endless ones, those that the template starts in its first frame, and those that start
// whenever the window's layer is activated.
static void Arrive(const SceneObject& go) {
    for (TweenAnimation* each : go.GetComponents<TweenAnimation>())
        if (each->autoPlay && each->animationType != TweenAnimationType::None && !each->tween()) each->Build();
    HoldTweens(go.transform());
    for (UITransitionBriskBehaviour* each : go.GetComponents<UITransitionBriskBehaviour>()) each->Hold(true);
}
static void Release(const SceneObject& go) {
    ReleaseTweens(go.transform());
    for (UITransitionBriskBehaviour* each : go.GetComponents<UITransitionBriskBehaviour>()) each->Hold(false);
}

// Closes open dropdowns, whose lists lie outside the window, and takes the keyboard focus from its controls.
static void EndInput(const SceneObject& go) {
    for (Dropdown* each : go.GetComponentsInChildren<Dropdown>()) each->Close();
    EventSystem* events = EventSystem::current();
    const SceneObject* selected = events ? events->selected() : nullptr;
    if (selected && selected->transform().IsChildOf(go.transform())) events->SetSelected(nullptr);
}

// Finishes the tweens and the input before hiding the window: their listeners may show or hide it, too.
void CSGUIVisibleModule::SetVisible(bool flag) {
    if (!flag && m_IsVisible && m_GameObject) Arrive(*m_GameObject);
    if (!flag && m_IsVisible && m_GameObject) EndInput(*m_GameObject);
    if (flag == std::exchange(m_IsVisible, flag) || !m_GameObject) return;
    const auto off = std::exchange(off_, {});  // released at the end, when the window is in its place again
    Rest(*m_GameObject);
    Apply(*m_GameObject, m_HideType, flag);
}

void CSGUIVisibleModule::Rest(const SceneObject& part) {
    if (m_IsVisible) return;
    for (OnlyWhileOpen* each : part.GetComponentsInChildren<OnlyWhileOpen>(true))
        ClaimSwitch(off_.emplace_back(), dynamic_cast<Component&>(*each), false);
}

void CSGUIVisibleModule::Apply(SceneObject& go, HideType hideType, bool flag) {
    Transform& place = go.transform();
    // The window comes back into view first, since a released tween may set its position.
    if (flag && hideType == HideType::position) place.SetLocalPosition(place.localPosition() + OUT_OF_VIEW_3D);
    flag ? Release(go) : Arrive(go);
    switch (hideType) {
        case HideType::scale:
            return place.SetLocalScale(flag ? Vec3::one : Vec3::zero);
        case HideType::position:
            if (!flag) place.SetLocalPosition(place.localPosition() - OUT_OF_VIEW_3D);
            return;
        case HideType::canvas:
            return SetCanvasEnable(go, flag);
        case HideType::active:
            return go.SetActive(flag);
        case HideType::targetPosition:
            return place.SetLocalPosition(flag ? SafeAreaAdapter::ShiftOf(go) : TargetPosition);
    }
}

void CSGUIVisibleModule::SetCanvasEnable(SceneObject& go, bool flag) {
    Canvas* canvas = go.GetComponent<Canvas>();
    if (!canvas) {
        // A canvas needs a RectTransform. If the object gets it only now, the object and its children must stay where
        // they have been shown so far.
        if (!RectTransform::From(&go.transform())) {
            go.transform().SetLocalPosition(go.transform().localPosition());
            RectTransform::Of(go).SetSizeDelta({});
        }
        canvas = &go.AddComponent<Canvas>();
        go.GetOrAddComponent<GraphicRaycaster>();
    }
    canvas->SetEnabled(flag);  // Those below it aren't drawn without it. Parts that others have hidden stay hidden.
}

}  // namespace client
