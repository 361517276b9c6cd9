// Small joins between subsystems that know nothing of each other.
#pragma once

#include "client/effects/material/IAddonEnableData.h"
#include "client/entity/creature/ICreature.h"

namespace client {

struct ExtendUtils {
    // Lets an effect change the model of the creature it is played on. A creature without a body changes nothing.
    static void BindAddonData(IAddonTarget& thisObj, const ICreature& creature) {
        if (creature.hasActor()) thisObj.SetAddonData(creature.modelBuilder());
    }
};

}  // namespace client
