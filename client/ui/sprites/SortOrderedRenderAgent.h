// Particles in windows, between the window's own pictures: what carries an agent is drawn in the order of the
// hierarchy.
//
//     SortOrderedRenderAgent::SetRoot(window);      // whose canvas gives the first order
//     SortOrderedRenderAgent::ReorderAll();         // late in this frame
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace client {

class SortOrderedRenderAgent : public Component {
public:
    bool isUI = false;  // sorts through a canvas of its own

    static void SetRoot(SceneObject& Root);
    static void ReorderAll() { _refreshAllFlag = true; }
    int order() const { return order_; }

    void Awake() override;
    void OnEnable() override { ReorderAll(); }
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(SortOrderedRenderAgent, (Component), (isUI), (), ())

private:
    void Refresh(const std::string& sortingLayerName);

    int order_ = 0;
    Ref<Canvas> _canvas;
    static inline Ref<SceneObject> _uiRoot;
    static inline int _order = 0;
    static inline bool _refreshAllFlag = false;
};

}  // namespace client
