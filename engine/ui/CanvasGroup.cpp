#include "engine/ui/CanvasGroup.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

void CanvasGroup::SetAlpha(float alpha) {
    if (std::exchange(alpha_, alpha) != alpha && activeAndEnabled()) Canvas::NoteStructure(transform());
}

static void ShowLocks(const SceneObject& object) {
    for (Selectable* control : object.GetComponentsInChildren<Selectable>()) control->ShowState();
}

void CanvasGroup::SetInteractable(bool interactable) {
    if (std::exchange(interactable_, interactable) != interactable && activeAndEnabled()) ShowLocks(sceneObject());
}

template <class Test>
static bool AllAbove(const Transform& transform, Test test) {
    for (const Transform* at = &transform; at; at = at->parent()) {
        const RectTransform* rect = RectTransform::From(const_cast<Transform*>(at));
        const CanvasGroup* group = rect ? rect->roles.group : nullptr;
        if (!group) continue;
        if (!test(*group)) return false;
        if (group->ignoreParentGroups) return true;
    }
    return true;
}

bool CanvasGroup::Interactable(const Transform& transform) {
    return AllAbove(transform, [](const CanvasGroup& group) { return group.interactable(); });
}
bool CanvasGroup::Touchable(const Transform& transform) {
    return AllAbove(transform, [](const CanvasGroup& group) { return group.blocksRaycasts; });
}

void CanvasGroup::OnEnable() {
    RectTransform::Of(sceneObject()).roles.group = this;
    Canvas::NoteStructure(transform());
    if (!interactable_) ShowLocks(sceneObject());
}
void CanvasGroup::OnDisable() {
    RectTransform::Of(sceneObject()).roles.group = nullptr;
    Canvas::NoteStructure(transform());
    if (!interactable_) ShowLocks(sceneObject());
}

}  // namespace engine
