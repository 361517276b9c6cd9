// Fades or disables everything below its object at once.
//
//     InterfaceTweens::Fade(group, 0, 0.5f);      // cheap: only opacities are written again, not the meshes
//
// If there are neither masks nor other canvases below it, the canvas moves and fades the whole group as one block; see
// CanvasPicture::Block. A disabled group has no effect.
#pragma once

#include "engine/core/Component.h"

namespace engine {

class Canvas;

class CanvasGroup : public Component {
public:
    float alpha() const { return alpha_; }
    void SetAlpha(float alpha);
    bool interactable() const { return interactable_; }  // if false, all controls below are disabled, and look like it
    void SetInteractable(bool interactable);
    bool blocksRaycasts = true;  // whether graphics below receive pointer events
    bool ignoreParentGroups() const { return ignoreParentGroups_; }
    void SetIgnoreParentGroups(bool ignore);

    // Returns the alpha for everything below, given the alpha of the groups above.
    float AlphaBelow(float above) const { return ignoreParentGroups_ ? alpha_ : alpha_ * above; }
    // Return the combined alpha of the groups above a transform, and whether these groups allow controls to be used and
    // graphics to receive pointer events. AlphaAt stops below the next group that is drawn as a block, since that
    // group's alpha is applied to the whole block.
    static float AlphaAt(const Transform& transform);
    static bool Interactable(const Transform& transform);
    static bool Touchable(const Transform& transform);
    // Updates the look of the controls below an object that was moved to another place in the hierarchy, where other
    // groups may disable them.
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
    static inline int lockedGroups_ = 0;  // number of enabled groups that aren't interactable
    // Maintained by CanvasPicture: the canvas that draws this group as a block, and the index of the block.
    struct Place {
        Canvas* canvas = nullptr;
        int block = -1;
    } place_;
};

}  // namespace engine
