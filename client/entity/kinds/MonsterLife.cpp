// A monster's birth, its reactions to hits, its death and its removal.
#include "client/actor/model/Actor.h"
#include "client/entity/commands/LifeCommands.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/looks/ShadowModule.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"
#include "client/gui/display/EXPGetEffect.h"
#include "engine/core/Time.h"

namespace client {

static const CommandPrioritySetting& Priorities() {
    return CommandDefines::commandPrioritySetting;
}

// ---- birth, as soon as the model is loaded

void Monster::OnAfterBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton) {
    m_HasBodyLoaded = true;
    m_HitMass = hasActor() ? actor()->GetAttachmentPoint(EntityDefines::HP_HITMASS, false) : nullptr;
    if (EntityDefines::IsEntitySpawning(*this))
        CommandBorn();
    else
        NPCBase::OnAfterBodyPartChanged(slot, changeSkeleton);
}

bool Monster::CommandBorn() {
    const monsterconfig* row = config();
    if (!m_HasBodyLoaded || !row || std::exchange(m_IsSpawnBehaviorCalled, true)) return false;
    if (row->bornBehavior <= 0) return ShowFootEffect(false), false;
    auto birth = CommandPool::Spawn<BornCommand>();
    birth->Init(*this, row->bornBehavior, Priorities().Born, float(row->playTime) * EntityDefines::MSEC_TO_SEC, 0,
                MonsterModel::Instance().GetMonsterBornSoundID(row->id, 0));
    RunCommand(std::move(birth));
    return true;
}

// ---- hits

void Monster::OnRecvDamage(int) {
    MarkDisplayHP();
    if (IsRestats()) return CommandHitReact(false);
    const int delay = typeconfig() ? typeconfig()->hitreact_delay : 0;
    const double now = Time::exactUnscaledTime();
    if (IsMoving() || delay < 1 || now <= m_NextHitReactTime) return;
    m_NextHitReactTime = now + delay * 0.001;
    DOHitReactAnimation();
}

// ---- death

// A dying monster ignores all further commands.
void Monster::RunCommand(CommandPtr command) {
    if (!m_IsDeadCommandRunning) NPCBase::RunCommand(std::move(command));
}

void Monster::DoNormalCommandDead(bool kick, int dispear, bool, float, int64_t killer) {
    const monsterconfig* row = config();
    if (!row) return;
    if (const Creature* player = EntityManager::MainPlayer(); player && killer == player->networkHandle())
        EXPGetEffect::NewEffect(GetPosition3D(), false);
    m_DespawnTime = DespawnTime(*row, dispear);
    if (m_DespawnTime <= 0) return;

    DeathParams death{.isBaiShi = row->isBaiShi,
                      .delayRemove = m_DespawnTime,
                      .soundID = MonsterModel::Instance().GetMonsterDeadSoundID(row->id, 0)};
    const bool byBlow = !dispear && DiesByBlow(kick, death);
    if (byBlow) death.killer = killer;
    auto dying = CommandPool::Spawn<DeadCommand>();
    dying->Init(*this, dispear ? m_DisappearBehavior : m_DeadBehavior, Priorities().Dead, death);
    RunCommand(std::move(dying));
    if (byBlow)
        m_IsDeadCommandRunning = true;
    else if (hasActor())
        actor()->EnableShadow(false, false);
}

void Monster::EndDeath() {
    NPCBase::EndDeath();
    if (auto* shadow = FindModule<ShadowModule>()) shadow->Restore();
}

// Returns whether the last hit decides how the monster dies, such as by throwing it back, and fills `death` from the
// skill's action.
bool Monster::DiesByBlow(bool kick, DeathParams& death) const {
    const SkillRecord* last = LastSkillUseOnMe();
    if (!last || !typeconfig() || typeconfig()->cankickout != 1) return false;
    const skillaction* action = SkillModel::GetSkillAction(last->actionID);
    if (!action || action->deadBehavior.size() == 0) return false;
    const SharedList<int>& how = action->deadBehavior;  // values: behaviour, distance, kind of throw
    death.SkillID = action->id;
    death.skillBehaviorID = how[0];
    if (kick && how.size() >= 2) death.KickDis = how[1];
    if (how.size() >= 3) death.KickType = how[2];
    return true;
}

// ---- removal

// If no delay is given, a dead monster stays for its despawn time.
void Monster::DespawnSelf_Impl(float delay) {
    if (delay == 0 && IsDead()) delay = m_DespawnTime;
    EndBuffs();
    StopFootEffect();
    NPCBase::DespawnSelf_Impl(delay);
}

void Monster::OnDespawn() {
    m_HasBodyLoaded = m_IsSpawnBehaviorCalled = false;
    if (engine::SceneObject* added = std::exchange(m_AddComponent, nullptr).get()) Destroy(*added);
    for (int64_t handle : std::exchange(m_HitTestCreatureList, {}))
        if (EntityManager* world = EntityManager::Instance()) world->RemoveEntity(handle, 0, false);
    NPCBase::OnDespawn();
    StopFootEffect();  // again, because the end of the birth command above may have restarted the effect
}

}  // namespace client
