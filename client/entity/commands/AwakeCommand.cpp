// Awakening: transforms a creature into a stronger form or back. The new model is loaded first; then the local player
// casts the skill that belongs to the awakened form.
#include "client/entity/commands/LifeCommands.h"
#include "client/entity/commands/PlayerSkillCommand.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/skills/CreatureSkills.h"

namespace client {

void AwakeCommand::Init(Creature& cc, bool isAwakeState, int modelId) {
    Begin(cc, CommandDefines::commandPrioritySetting.Awake);
    m_AwakeState = isAwakeState;
    m_ModelId = modelId;
}

void AwakeCommand::OnAwake() {
    m_Creature->ChangeBodyInternal(m_ModelId);
    m_Creature->SetAbnormalCondition(eAbnormalConditions::eChanging, true, false);
}

eCommandState AwakeCommand::OnUpdate() {
    if (!m_Creature->IsBodyLoaded()) return eCommandState::eRunning;
    const bool casts = m_AwakeState && m_Creature->IsEntityOf(TYPE_MAIN_PLAYER) &&
                       !m_Creature->GetAbnormalCondition(eAbnormalConditions::eStory);
    if (!casts) return eCommandState::eSuccess;
    if (hasChildren()) return OnChildCommandUpdate();
    CommandPtr cast = CreateAwakeningCast();
    if (!cast) return eCommandState::eFail;
    AddChildCommnad(std::move(cast));
    return eCommandState::eRunning;
}

CommandPtr AwakeCommand::CreateAwakeningCast() {
    Creature& hero = *m_Creature;
    const int id = hero.skills().AwakeEnterSkillId();
    const std::shared_ptr<SkillUsage> usage = id > 0 ? hero.skills().FindUsableSkill(id) : nullptr;
    const skillconfig* skill = SkillModel::GetSkill(id);
    if (!usage || !skill || !hero.skills().IsSkillUsable(*usage, true)) return nullptr;
    if (!skill->canMoveCast()) hero.StopCommand(1, nullptr);
    CommandHolder<CastSkillCommand> cast = CastSkillCommand::CreatePlayerSkillCommad(id, true);
    cast->Init(hero, id, 1, 0, -1, -1, 0);
    return cast;
}

void AwakeCommand::OnComplete() {
    m_Creature->SetAbnormalCondition(eAbnormalConditions::eChanging, false, false);
}

}  // namespace client
