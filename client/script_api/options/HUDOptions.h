// Chooses when names and health bars are shown above a whole kind of entities:
//
//     Lua.HUDInterface.ChangeHUDOption(MONSTER, 2, 5, false)        -- bars always, names when selected
#pragma once

#include "client/Common.h"

namespace client {

class HUDOptions {
public:
    // Chooses when health bars and names are shown, by the flags of eHUD_DisplayFlag. Existing entities are updated at
    // once. With `overriding`, the table's exceptions for certain monsters and NPCs are ignored.
    static void ChangeHUDOption(int entityType, int hp_flag, int name_flag, bool overriding);

    BOOST_DESCRIBE_CLASS(HUDOptions, (), (ChangeHUDOption), (), ())
};

}  // namespace client
