// Table rows for all kinds of entities: common settings, stored paths and drops. Also data about items, mounts and pets
// that only the scripts have; the answers of the scripts are cached as described below.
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
    static constexpr int m_DefaultDropItem = -256, m_DefaultDropMoney = -255;  // rows used for unknown drops

    // Names of nodes and other common settings. Null if the table is missing.
    static const commonconfig* GetConfig();
    static shaderconfig* GetShader(const std::string& key);
    // Returns a stored path, on which traps move, or null if the id is unknown.
    static const PathInfomation* GetPath(int id);
    // The options of a kind of entity: its set-up steps, what it shows, and what its scripts are notified of. Null for
    // unknown kinds.
    static entityscriptoptions* GetEntityscriptoptions(int entityType) {
        return FindRow<entityscriptoptions>(entityType);
    }
    static const entity_attr_desc* GetEntity_attr_desc(int id) { return FindRow<entity_attr_desc>(id); }

    // ---- drops
    static RawDataIntDictionary<dropobject_outfit_config>& GetDropObjectOutfitConfig();
    // Returns the appearance of a drop. If its type has no entry for this colour, returns the default row.
    static const dropobject_outfit_config* GetDropOutfitConfig(int type, int color);
    // Sets `itemId` to the item that represents the award. For money, the scripts provide this item (0: there is none),
    // and the function returns true. For other awards, it sets `itemId` to `awardId` and returns false.
    static bool GetDropAwardItemId(int awardType, int awardId, int& itemId);
    static int GetDropMoneyColor(int moneyId);

    // ---- data from the scripts, cached
    // Returns the data of an item, or null if the scripts don't know the item. They are asked again with each call
    // until they do. Pointers stay valid when the language changes; only the name is updated.
    static const itemlookup* GetItemLookup(int id);
    static const std::map<int, itemlookup>& Itemlookup() { return _mItemlookup; }
    // Returns the data of a mount, or null if the scripts don't know the mount. They are asked only once.
    static const MountLookup* GetMountLookup(int id);
    // Returns the name of a pet by its model. It is cached by model id: later calls get the same name, even for another
    // `petType`.
    static const std::string& GetPetShowName(int petType, int modelId);

private:
    static inline std::optional<PathInfomation::Paths> _mPathInfomation;
    static void ForgetOtherLanguage();

    static inline std::map<int, itemlookup> _mItemlookup;
    static inline std::set<int> namedItems_;  // items whose name is in the current language
    static inline std::unordered_map<int, std::optional<MountLookup>> m_MountLookup;
    static inline std::unordered_map<int, std::string> s_PetNameLookup;
    static inline std::unordered_map<int, std::map<int, int>> s_CostMapConfig;
    static inline std::unordered_map<int, int> s_DropMoneySubIdLookup;
};

}  // namespace client
