// Why a skill's button is grey: its creature can't use it now, is busy, or waits for a cool-down.
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/script_api/ui/CSUISkillSlot.h"

namespace client {

int CSUISkillSlot::IsSkillUsable() const {
    auto* creature = dynamic_cast<Creature*>(mTrackingCreature->rawObject());
    if (!creature || !creature->CanUseSkill()) return NotUsable;
    if (!creature->LastSkillIsAttack()) {
        if (!creature->CanOverrideCommand(CommandDefines::commandPrioritySetting.CastSkill, mSkillID)) return Busy;
        if (creature->IsInCommonCD()) return CommonCoolDown;
    }
    const auto usage = creature->FindUsableSkill(mSkillID);
    if (!usage || !creature->IsSkillUsable(*usage, false)) return NotUsable;
    return IsCoolingDown() ? OwnCoolDown : Usable;
}

}  // namespace client
