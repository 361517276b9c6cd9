// Small helpers that connect modules which don't know each other.
#pragma once

#include "client/effects/material/IAddonEnableData.h"
#include "client/entity/creature/ICreature.h"

namespace client {

struct ExtendUtils {
    // Lets an effect modify the model of the creature on which it is played. Does nothing if the creature has no model.
    static void BindAddonData(IAddonTarget& thisObj, const ICreature& creature) {
        if (creature.hasActor()) thisObj.SetAddonData(creature.modelBuilder());
    }
};

}  // namespace client
