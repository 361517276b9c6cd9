// The layout of an overhead display in the scene: elements are stacked upwards in their order, each with a gap and a
// height.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

// The layout values of content that is loaded at run time; HUD3DEffectLoader takes them over.
class HUD3DElementRuntimeInfo : public Component {
public:
    int m_SortOrder = 0;
    Vec3 m_Offest, m_Size;  // only y counts
    BOOST_DESCRIBE_CLASS(HUD3DElementRuntimeInfo, (Component), (m_SortOrder, m_Offest, m_Size), (), ())
};

class HUD3DElementInfo : public Component {
public:
    int m_SortOrder = 0;
    Vec3 m_Offest, m_Size;

    virtual void OnDespawn() {}

    BOOST_DESCRIBE_CLASS(HUD3DElementInfo, (Component), (m_SortOrder, m_Offest, m_Size), (), ())
};

class HUD3DElementLayoutModule {
public:
    void SetDirty() { m_Dirty = true; }
    void AddElement(HUD3DElementInfo& element);
    void RemoveElement(HUD3DElementInfo& element);
    void SetElements(const std::vector<HUD3DElementInfo*>& elements);
    // Stacks the active elements from height `posY` upwards.
    void DOLayout(float posY);

private:
    std::vector<Ref<HUD3DElementInfo>> m_HUD3DElementInfo;
    bool m_Dirty = false;
};

}  // namespace client
