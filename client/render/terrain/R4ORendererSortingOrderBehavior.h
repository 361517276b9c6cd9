// Sets the sorting order of all renderers below its object, so that those with the same material are drawn one after
// another. This happens once, one frame after the start.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class R4ORendererSortingOrderBehavior : public Component {
public:
    bool m_AutoSortRendererSortingOrder = false;
    int m_RendererSortingOrderOpaqueIndex = -3000;
    // Written by the tools that prepare maps.
    std::string m_LastOptimizeTimeString, m_LastOptimizeTimeStaticBatchingString;

    void Start() override;

    BOOST_DESCRIBE_CLASS(R4ORendererSortingOrderBehavior, (Component),
                         (m_AutoSortRendererSortingOrder, m_RendererSortingOrderOpaqueIndex, m_LastOptimizeTimeString,
                          m_LastOptimizeTimeStaticBatchingString),
                         (), ())

private:
    Sequence SortRenderers();
};

}  // namespace client
