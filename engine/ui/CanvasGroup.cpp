/*
 * Keeps the opacity and the locks of groups in force for everything below them. A group enters
 * itself in its RectTransform's roles when enabled, and the queries walk up from a transform
 * through these roles until a test fails or a group ignores its parents. Changes are passed on to
 * Interface, Canvas or the controls only while the group is active.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

void CanvasGroup::SetAlpha(float alpha) {
    const bool isSame = std::exchange(alpha_, alpha) == alpha;
    // If the group is drawn as a block (`place_.canvas`), its canvas needn't be notified: it checks all blocks once per
    // frame.
    if (!isSame && !place_.canvas && activeAndEnabled()) Interface::NoteFade(transform());
}

static void ShowLocks(const SceneObject& object) {
    for (Selectable* control : object.GetComponentsInChildren<Selectable>()) control->ShowState();
}

void CanvasGroup::SetInteractable(bool interactable) {
    // The value is stored even while the group is inactive; OnEnable then counts the lock.
    if (std::exchange(interactable_, interactable) == interactable || !activeAndEnabled()) return;
    lockedGroups_ += interactable ? -1 : 1;
    ShowLocks(sceneObject());
}

void CanvasGroup::SetIgnoreParentGroups(bool ignore) {
    if (std::exchange(ignoreParentGroups_, ignore) == ignore || !activeAndEnabled()) return;
    Canvas::NoteStructure(transform());
    ShowLocks(sceneObject());
}

void CanvasGroup::NoteMoved(const SceneObject& object) {
    // Without any locked group, no move can change how a control looks.
    if (lockedGroups_ > 0) ShowLocks(object);
}

template <class Test>
static bool AllAbove(const Transform& transform, Test test) {
    for (const Transform* at = &transform; at; at = at->parent()) {
        const RectTransform* rect = RectTransform::From(const_cast<Transform*>(at));
        const CanvasGroup* group = rect ? rect->roles.group : nullptr;
        if (!group) continue;
        // A group that ignores its parents still counts itself, so it is tested before the walk
        // ends.
        if (!test(*group)) return false;
        if (group->ignoreParentGroups()) return true;
    }
    return true;
}

bool CanvasGroup::Interactable(const Transform& transform) {
    return AllAbove(transform, [](const CanvasGroup& group) { return group.interactable(); });
}
bool CanvasGroup::Touchable(const Transform& transform) {
    return AllAbove(transform, [](const CanvasGroup& group) { return group.blocksRaycasts; });
}

float CanvasGroup::AlphaAt(const Transform& transform) {
    float alpha = 1;
    AllAbove(transform, [&](const CanvasGroup& group) {
        // Ends the walk, not the calculation: the product of the groups passed so far is returned.
        if (group.place_.canvas) return false;
        alpha *= group.alpha();
        return true;
    });
    return alpha;
}

void CanvasGroup::OnEnable() {
    RectTransform::Of(sceneObject()).roles.group = this;
    Interface::NoteFade(transform());
    if (interactable_) return;
    ++lockedGroups_;
    ShowLocks(sceneObject());
}
void CanvasGroup::OnDisable() {
    RectTransform::Leave(RectTransform::Of(sceneObject()).roles.group, *this);
    if (place_.canvas) CanvasPicture::Forget(*this);
    Interface::NoteFade(transform());
    // Must mirror OnEnable, or the shared count of locked groups would drift.
    if (interactable_) return;
    --lockedGroups_;
    ShowLocks(sceneObject());
}

}  // namespace engine
