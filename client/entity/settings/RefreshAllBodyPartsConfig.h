// Lists the attribute bits whose change makes an entity rebuild its whole outfit.
//
//     if (auto* config = asset->GetConfig(entityType)) config->GetConfig(keys, masks);
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

struct RefreshAllBodyPartsModuleConfigAttr {
    int attrID = 0;
    std::string m_AttrBit;  // the attribute's bits as the author lists them, by number: "1,3"
    int attrMask = 0;       // the bits of `m_AttrBit` as a mask

    // Updates `attrMask` after `m_AttrBit` was edited.
    void AttrBitOnValueChanged();
};
BOOST_DESCRIBE_STRUCT(RefreshAllBodyPartsModuleConfigAttr, (), (attrID, m_AttrBit, attrMask))

struct RefreshAllBodyPartsModuleConfig {
    int entityType = 0;
    std::vector<RefreshAllBodyPartsModuleConfigAttr> attrs;

    void Initialize();
    void GetConfig(const std::vector<int>*& keys, const std::vector<int>*& masks) const;

    BOOST_DESCRIBE_CLASS(RefreshAllBodyPartsModuleConfig, (), (entityType, attrs), (), ())

private:
    std::vector<int> m_AttrKeys, m_AttrMasks;
};

class RefreshAllBodyPartsModuleConfigAsset : public Asset {
public:
    std::vector<RefreshAllBodyPartsModuleConfig> config;  // entries for players and similar types of entities
    std::vector<RefreshAllBodyPartsModuleConfig> npc;     // all other entities; GetConfig searches this list first

    // Returns the entry for a kind of entity, or null if there is none. The result is cached.
    RefreshAllBodyPartsModuleConfig* GetConfig(int entityType);

    BOOST_DESCRIBE_CLASS(RefreshAllBodyPartsModuleConfigAsset, (Asset), (config, npc), (), ())

private:
    std::unordered_map<int, RefreshAllBodyPartsModuleConfig*> m_Cache;
};

}  // namespace client
