#include "client/entity/settings/RefreshAllBodyPartsConfig.h"

#include "engine/math/Numbers.h"
#include "engine/text/Text.h"

namespace client {

void RefreshAllBodyPartsModuleConfigAttr::AttrBitOnValueChanged() {
    attrMask = 0;
    for (const std::string& part : Split(m_AttrBit, ','))
        if (std::optional<int> bit = ParseNumber<int>(part)) attrMask |= ShiftLeft(1, *bit);
}

void RefreshAllBodyPartsModuleConfig::Initialize() {
    m_AttrKeys.clear();
    m_AttrMasks.clear();
    for (const auto& attribute : attrs) {
        m_AttrKeys.push_back(attribute.attrID);
        m_AttrMasks.push_back(attribute.attrMask);
    }
}

void RefreshAllBodyPartsModuleConfig::GetConfig(const std::vector<int>*& keys, const std::vector<int>*& masks) const {
    keys = &m_AttrKeys;
    masks = &m_AttrMasks;
}

RefreshAllBodyPartsModuleConfig* RefreshAllBodyPartsModuleConfigAsset::GetConfig(int entityType) {
    auto [entry, isNew] = m_Cache.emplace(entityType, nullptr);
    if (!isNew) return entry->second;
    for (auto* list : {&npc, &config})
        for (auto& each : *list) {
            if (each.entityType != entityType) continue;
            each.Initialize();
            return entry->second = &each;
        }
    return nullptr;
}

}  // namespace client
