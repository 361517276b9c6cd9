// When names and health bars show over entities: the option row of each entity kind, and the defaults for rows that say
// eDontCare.
//
//     if (entity_hud_option* option = HUDInterface::GetOption(TYPE_MONSTER)) ...
#pragma once

#include "client/tables/EntityTables.h"
#include "client/tables/SharedTable.h"

namespace client {

enum class eHUD_DisplayFlag : int32_t {
    eDontCare = 0,  // use the default in HUDInterface
    eNever = 1,
    eAlways = 2,
    eOnHarm = 3,      // after a hit took health
    eOnChangeHP = 4,  // after any change of its health
    eOnSelect = 5,
    eOnSelect_OnHarm = 6,
    eOnSelect_OnChangeHP = 7
};
BOOST_DESCRIBE_ENUM(eHUD_DisplayFlag, eDontCare, eNever, eAlways, eOnHarm, eOnChangeHP, eOnSelect, eOnSelect_OnHarm,
                    eOnSelect_OnChangeHP)

class HUDInterface {
public:
    static inline eHUD_DisplayFlag mHUD_Name_DisplayFlag = eHUD_DisplayFlag::eOnSelect,
                                   mHUD_HP_DisplayFlag = eHUD_DisplayFlag::eOnSelect_OnHarm;

    // Returns the option row for this kind of entity, or null if the table has none.
    static entity_hud_option* GetOption(int entityType) { return FindRow<entity_hud_option>(entityType); }
};

}  // namespace client
