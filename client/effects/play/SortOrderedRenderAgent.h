// Particles in windows, between the window's own pictures: what carries an agent is drawn in the order of the
// hierarchy.
//
//     SortOrderedRenderAgent::SetRoot(window);      // whose canvas gives the first order
//     SortOrderedRenderAgent::ReorderAll();         // late in this frame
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
    bool isUI = false;                              // sorts through a canvas of its own
    bool isUIEffect = false;                        // particles, set by who plays them
    static inline Ref<SceneObject> CurUIEffectObj;  // the effect that came last

    static void SetRoot(SceneObject& Root);
    static void ReorderAll() { _refreshAllFlag = true; }
    // Pictures that lie over the last effect sort with it from now on.
    static void CheckUIEffectPosCoverUI();
    // What a canvas shows at a point of the screen, above the given depth.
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
