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
    bool ignoreParentGroups = false;

    // What is left of what the groups above let through.
    float AlphaBelow(float above) const { return ignoreParentGroups ? alpha_ : alpha_ * above; }
    // What all groups above a place say together; the alpha within its block, if it lies in one.
    static float AlphaAt(const Transform& transform);
    static bool Interactable(const Transform& transform);
    static bool Touchable(const Transform& transform);

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(CanvasGroup, (Component),
                         (blocksRaycasts, ignoreParentGroups, alpha, SetAlpha, SetInteractable), (),
                         (alpha_, interactable_))

private:
    friend class CanvasPicture;
    friend class Interface;

    float alpha_ = 1;
    bool interactable_ = true;
    // The canvas's notes: whether it moves all below as one, as which of its blocks.
    struct Place {
        Canvas* canvas = nullptr;
        int block = -1;
    } place_;
};

}  // namespace engine
