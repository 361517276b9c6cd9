// Which names and bars show over heads: by kind of entity, and for those that leave it open.
//
//     if (entity_hud_option* option = HUDInterface::GetOption(TYPE_MONSTER)) ...
#pragma once

#include "client/tables/EntityTables.h"
#include "client/tables/SharedTable.h"

namespace client {

enum class eHUD_DisplayFlag : int32_t {
    eDontCare = 0,  // as HUDInterface says
    eNever = 1,
    eAlways = 2,
    eOnHarm = 3,      // when it lost health by a blow
    eOnChangeHP = 4,  // or by anything else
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

    // None for a kind without.
    static entity_hud_option* GetOption(int entityType) { return FindRow<entity_hud_option>(entityType); }
};

}  // namespace client
