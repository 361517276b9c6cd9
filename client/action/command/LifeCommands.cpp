#include "client/action/command/LifeCommands.h"

#include "client/action/command/PlayerSkillCommand.h"
#include "client/action/graph/ActionDefine.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/IEntityWorld.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/tables/SharedTable.h"

namespace client {

// ---- DeadCommand

void DeadCommand::Init(Creature& cc, int id, int p, const DeathParams& death) {
    Begin(cc, p);
    m_BehaviorID = id;
    death_ = death;
    m_IsDying = false;
}

void DeadCommand::OnAwake() {
    if (m_Creature->IsBodyLoaded()) StartDying();
}

eCommandState DeadCommand::OnUpdate() {
    if (m_IsDying) return OnBehaviorUpdate();
    if (m_Creature->IsBodyLoaded()) StartDying();
    return eCommandState::eNone;
}

void DeadCommand::StartDying() {
    m_IsDying = true;
    Creature& creature = *m_Creature;
    creature.SetShowShadow(false);
    const entity_hud_option* sign = FindRow<entity_hud_option>(creature.entityType());
    if (sign && sign->hide_when_dead) creature.SetHUDEnable(false, HideEntityReasonFlag::Dead);
    creature.SetSelectableWithLogic(false);
    ActionRunner* runner = creature.mainActionRunner();
    const bool isLoaded = LoadDeath(runner);
    if (isLoaded) runner->SetSharedVariable(N_SOUNDID, death_.soundID);
    StartBehavior(runner, isLoaded);
}

void DeadCommand::OnComplete() {
    m_Creature->OnCommandDeadComplete();
    m_Creature->SetShowShadow(true);
}

// ---- AwakeCommand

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
    if (!m_AwakeState || !m_Creature->IsEntityOf(TYPE_MAIN_PLAYER)) return eCommandState::eSuccess;
    if (hasChildren()) return OnChildCommandUpdate();
    CommandPtr cast = CreateAwakeningCast();
    if (!cast) return eCommandState::eFail;
    AddChildCommnad(std::move(cast));
    return eCommandState::eRunning;
}

CommandPtr AwakeCommand::CreateAwakeningCast() {
    Creature& hero = *m_Creature;
    const int id = hero.AwakeEnterSkillId();
    const std::shared_ptr<SkillUsage> usage = id > 0 ? hero.FindUsableSkill(id) : nullptr;
    const skillconfig* skill = SkillModel::GetSkill(id);
    if (!usage || !skill || !hero.IsSkillUsable(*usage, true)) return nullptr;
    if (!skill->canMoveCast()) hero.StopCommand(1, nullptr);
    CommandHolder<CastSkillCommand> cast = CastSkillCommand::CreatePlayerSkillCommad(id, true);
    cast->Init(hero, id, 1, 0, -1, -1, 0);
    return cast;
}

void AwakeCommand::OnComplete() {
    m_Creature->SetAbnormalCondition(eAbnormalConditions::eChanging, false, false);
}

// ---- ReliveCommand

void ReliveCommand::Init(Creature& cc, int id, int p) {
    Begin(cc, p);
    m_BehaviorID = id;
}

void ReliveCommand::OnAwake() {
    ActionRunner* runner = m_Creature->mainActionRunner();
    StartBehavior(runner, LoadBehavior(runner, m_BehaviorID));
    // He may stand up far from where he fell.
    IMapCamera* camera = m_Creature->IsEntityOf(TYPE_MAIN_PLAYER) ? MapCameraLocator::mapCamera() : nullptr;
    if (camera && m_CommandState != eCommandState::eFail) camera->ResetCameraPositionNow();
}

}  // namespace client
