// Rows that entities of all kinds ask for: common settings, stored paths, drops, and what only the scripts know of
// items, mounts and pets. Those are asked for once; see each for what is remembered.
//
//     if (const commonconfig* common = CommonConfigModel::GetConfig()) ...
//     CommonConfigModel::GetDropAwardItemId(award.type, award.id, itemId);
#pragma once

#include "client/common/PathRunner.h"
#include "client/tables/ActorTables.h"
#include "client/tables/CommonTables.h"
#include "client/tables/EntityTables.h"
#include "client/tables/SharedTable.h"

namespace client {

struct shaderconfig;

class CommonConfigModel {
public:
    static constexpr int m_DefaultDropItem = -256, m_DefaultDropMoney = -255;  // how drops look that no row knows

    // Names of hang points and other common settings; none as long as the table is missing.
    static const commonconfig* GetConfig();
    static shaderconfig* GetShader(const std::string& key);
    // A way that a trap follows.
    static const PathInfomation* GetPath(int id);
    // What a kind of entity does, shows and hands to the scripts. None for unknown kinds.
    static entityscriptoptions* GetEntityscriptoptions(int entityType) {
        return FindRow<entityscriptoptions>(entityType);
    }
    static const entity_attr_desc* GetEntity_attr_desc(int id) { return FindRow<entity_attr_desc>(id); }

    // ---- drops
    static RawDataIntDictionary<dropobject_outfit_config>& GetDropObjectOutfitConfig();
    // The usual one for a colour that its type doesn't have.
    static const dropobject_outfit_config* GetDropOutfitConfig(int type, int color);
    // Some awards stand for an item: true for their types, with 0 for an award that has none.
    static bool GetDropAwardItemId(int awardType, int awardId, int& itemId);
    static int GetDropMoneyColor(int moneyId);

    // ---- from the scripts
    // Asked for again until it is known. Drops keep it: in another language only its name changes.
    static const itemlookup* GetItemLookup(int id);
    static const std::map<int, itemlookup>& Itemlookup() { return _mItemlookup; }
    // None is remembered, too.
    static const MountLookup* GetMountLookup(int id);
    // The first kind that asks for a model fixes its name.
    static const std::string& GetPetShowName(int petType, int modelId);

private:
    static inline std::optional<PathInfomation::Paths> _mPathInfomation;
    static void ForgetOtherLanguage();

    static inline std::map<int, itemlookup> _mItemlookup;
    static inline std::set<int> namedItems_;  // in the present language
    static inline std::unordered_map<int, std::optional<MountLookup>> m_MountLookup;
    static inline std::unordered_map<int, std::string> s_PetNameLookup;
    static inline std::unordered_map<int, std::map<int, int>> s_CostMapConfig;
    static inline std::unordered_map<int, int> s_DropMoneySubIdLookup;
};

}  // namespace client
