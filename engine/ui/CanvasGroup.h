// Fades and locks everything below it at once.
//
//     Tweens::To(group..., 0, 0.5f);      // or SetAlpha each frame: meshes stay, only colours are written
//
// Switched off it changes nothing.
#pragma once

#include "engine/core/Component.h"

namespace engine {

class CanvasGroup : public Component {
public:
    float alpha() const { return alpha_; }
    void SetAlpha(float alpha);
    bool interactable() const { return interactable_; }  // controls below answer, and show it
    void SetInteractable(bool interactable);
    bool blocksRaycasts = true;  // graphics below are met by fingers
    bool ignoreParentGroups = false;

    // What is left of what the groups above let through.
    float AlphaBelow(float above) const { return ignoreParentGroups ? alpha_ : alpha_ * above; }
    // What all groups above a place say together.
    static bool Interactable(const Transform& transform);
    static bool Touchable(const Transform& transform);
    static float AlphaAt(const Transform& transform);

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(CanvasGroup, (Component),
                         (blocksRaycasts, ignoreParentGroups, alpha, SetAlpha, SetInteractable), (),
                         (alpha_, interactable_))

private:
    float alpha_ = 1;
    bool interactable_ = true;
};

}  // namespace engine
