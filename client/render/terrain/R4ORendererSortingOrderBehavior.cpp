/*
 * Hands the renderers below the component's object to R4OSystemUtils for numbering by the height
 * of their bounds, provided that m_AutoSortRendererSortingOrder is set.
 */
#include "client/render/terrain/R4ORendererSortingOrderBehavior.h"

#include "client/render/terrain/R4OSystemUtils.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

void R4ORendererSortingOrderBehavior::Start() {
    if (m_AutoSortRendererSortingOrder) StartSequence(SortRenderers());
}

Sequence R4ORendererSortingOrderBehavior::SortRenderers() {
    co_await NextFrame();
    // With the default index of -3000 the first opaque material gets -29990, since the index is
    // raised before it is multiplied by ten.
    R4OSystemUtils::SetRendererSortingOrder(sceneObject().GetComponentsInChildren<Renderer>(),
                                            R4OSystemUtils::SortMode::BoundCenterY, false,
                                            m_RendererSortingOrderOpaqueIndex);
}

}  // namespace client
