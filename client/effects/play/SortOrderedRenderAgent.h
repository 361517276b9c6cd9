// Lets particles appear between the graphics of a window: objects with this component are drawn in the order of the
// hierarchy.
//
//     SortOrderedRenderAgent::SetRoot(window);      // the first object gets the sorting order of the window's canvas
//     SortOrderedRenderAgent::ReorderAll();         // takes effect in this frame's LateUpdate
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace engine {
class Graphic;
}

namespace client {

class SortOrderedRenderAgent : public Component {
public:
    bool isUI = false;  // true: UI graphics, which get a canvas of their own for sorting
    // true: the object is a particle effect; set by the code that plays it
    bool isUIEffect = false;
    static inline Ref<SceneObject> CurUIEffectObj;  // the effect that was added to a window most recently

    static void SetRoot(SceneObject& Root);
    static void ReorderAll() { _refreshAllFlag = true; }
    // Gives this component to all graphics that cover the most recent effect, so that they are drawn in front of it.
    static void CheckUIEffectPosCoverUI();
    // Returns in `results` the graphics of a canvas at a point of the screen, but only those with a depth above
    // `depth`.
    static void GetRaycastGraphic(const Canvas& canvas, Camera* eventCamera, const Vec2& pointerPosition,
                                  std::vector<Graphic*>& results, int depth);
    int order() const { return order_; }

    void Awake() override;
    void OnEnable() override { ReorderAll(); }
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(SortOrderedRenderAgent, (Component),
                         (isUI, isUIEffect, CurUIEffectObj, SetRoot, ReorderAll, CheckUIEffectPosCoverUI), (), ())

private:
    void Refresh(const std::string& sortingLayerName);

    int order_ = 0;
    Ref<Canvas> _canvas;
    static inline Ref<SceneObject> _uiRoot;
    static inline int _order = 0;
    static inline bool _refreshAllFlag = false;
};

}  // namespace client
