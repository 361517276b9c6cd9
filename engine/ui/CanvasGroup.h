// Fades and locks everything below it at once.
//
//     Tweens::To(group..., 0, 0.5f);      // or SetAlpha each frame: meshes stay, only opacities are written
//
// Where nothing below is cut or drawn apart the canvas moves and fades all of it as one, see CanvasPicture::Block.
// Switched off it changes nothing.
#pragma once

#include "engine/core/Component.h"

namespace engine {

class Canvas;

class CanvasGroup : public Component {
public:
    float alpha() const { return alpha_; }
    void SetAlpha(float alpha);
    bool interactable() const { return interactable_; }  // controls below answer, and show it
    void SetInteractable(bool interactable);
    bool blocksRaycasts = true;  // graphics below are met by fingers
    bool ignoreParentGroups() const { return ignoreParentGroups_; }
    void SetIgnoreParentGroups(bool ignore);

    // What is left of what the groups above let through.
    float AlphaBelow(float above) const { return ignoreParentGroups_ ? alpha_ : alpha_ * above; }
    // What all groups above a place say together; the alpha within its block, if it lies in one.
    static float AlphaAt(const Transform& transform);
    static bool Interactable(const Transform& transform);
    static bool Touchable(const Transform& transform);
    // It lies below other groups now: controls show whether those lock them.
    static void NoteMoved(const SceneObject& object);

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(CanvasGroup, (Component),
                         (blocksRaycasts, alpha, SetAlpha, SetInteractable, SetIgnoreParentGroups), (),
                         (alpha_, interactable_, ignoreParentGroups_))

private:
    friend class CanvasPicture;
    friend class Interface;

    float alpha_ = 1;
    bool interactable_ = true, ignoreParentGroups_ = false;
    static inline int lockedGroups_ = 0;  // of those that are on
    // The canvas's notes: whether it moves all below as one, as which of its blocks.
    struct Place {
        Canvas* canvas = nullptr;
        int block = -1;
    } place_;
};

}  // namespace engine
