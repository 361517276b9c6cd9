// Lets a new monster appear by playing its birth behaviour. Depending on the monster's type it can't be attacked
// meanwhile.
#include "client/action/ActionDefine.h"
#include "client/entity/commands/LifeCommands.h"
#include "client/entity/creature/Creature.h"
#include "client/tables/SharedTable.h"

namespace client {

using Selectable = EntitySystem::SelectableEntity::eIsSelectable;

void BornCommand::Init(Creature& cc, int id, int p, float delay, int skillID, int soundID) {
    Begin(cc, p);
    mBehaviorID = id;
    mDelay = delay;
    mSkillID = skillID;
    mSoundID = soundID;
}

static bool IsInvincibleWhenBorn(const Creature& creature) {
    const monsterconfig* monster = creature.monsterConfig();
    const monstertype* type = monster ? FindRow<monstertype>(monster->monsterType) : nullptr;
    return type && type->born_invincible;
}

void BornCommand::OnAwake() {
    if (IsInvincibleWhenBorn(*m_Creature)) m_Creature->SetSelectable(Selectable::eSelectableWithBorn, false, true);
    ActionRunner* runner = m_Creature->mainActionRunner();
    const bool isLoaded = LoadBehavior(runner, mBehaviorID, mSkillID);
    if (isLoaded) {
        runner->SetSharedVariable(F_WAIT, mDelay);
        runner->SetSharedVariable(N_SOUNDID, mSoundID);
    }
    StartBehavior(runner, isLoaded);
}

void BornCommand::OnComplete() {
    m_Creature->SwitchToNormalAnimator();
    m_Creature->SetSelectable(Selectable::eSelectableWithBorn, true, true);
    m_Creature->OnCommanBornComplete();
}

}  // namespace client
