#include "client/hud/world/HUD3DElementInfo.h"

#include "engine/core/Lists.h"

namespace client {

void HUD3DElementLayoutModule::AddElement(HUD3DElementInfo& element) {
    if (!Contains(m_HUD3DElementInfo, Ref(&element))) m_HUD3DElementInfo.emplace_back(&element);
    m_Dirty = true;
}
void HUD3DElementLayoutModule::RemoveElement(HUD3DElementInfo& element) {
    std::erase(m_HUD3DElementInfo, Ref(&element));
    m_Dirty = true;
}
void HUD3DElementLayoutModule::SetElements(const std::vector<HUD3DElementInfo*>& elements) {
    m_HUD3DElementInfo.assign(elements.begin(), elements.end());
    m_Dirty = true;
}

void HUD3DElementLayoutModule::DOLayout(float posY) {
    if (!std::exchange(m_Dirty, false)) return;
    RemoveDead(m_HUD3DElementInfo);
    MergeSort(m_HUD3DElementInfo, [](auto& a, auto& b) { return a->m_SortOrder < b->m_SortOrder; });
    for (const Ref<HUD3DElementInfo>& each : m_HUD3DElementInfo) {
        if (!each->sceneObject().activeInHierarchy()) continue;
        Transform& place = each->transform();
        place.SetLocalPosition({place.localPosition().x, posY + each->m_Offest.y, place.localPosition().z});
        posY += each->m_Offest.y + each->m_Size.y;
    }
}

}  // namespace client
