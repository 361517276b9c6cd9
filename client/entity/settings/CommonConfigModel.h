// Rows that entities of all kinds ask for.
#pragma once

#include "client/tables/CommonTables.h"
#include "client/tables/EntityTables.h"
#include "client/tables/SharedTable.h"

namespace client {

class CommonConfigModel {
public:
    // Names of hang points and other common settings; none when the table is missing.
    static const commonconfig* GetConfig() { return FindRow<commonconfig>(0); }
    // What a kind of entity does, shows and hands to the scripts. None for unknown kinds.
    static entityscriptoptions* GetEntityscriptoptions(int entityType) {
        return FindRow<entityscriptoptions>(entityType);
    }
};

}  // namespace client
