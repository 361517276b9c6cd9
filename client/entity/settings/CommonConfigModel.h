// Rows that entities of all kinds ask for.
#pragma once

#include "client/tables/EntityTables.h"
#include "client/tables/SharedTable.h"

namespace client {

class CommonConfigModel {
public:
    // What a kind of entity does, shows and hands to the scripts. None for unknown kinds.
    static entityscriptoptions* GetEntityscriptoptions(int entityType) {
        return FindRow<entityscriptoptions>(entityType);
    }
};

}  // namespace client
