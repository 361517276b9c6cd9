#include "client/entity/kinds/SceneTrap.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"
#include "client/net/EntityOwner.h"

namespace client {

// ---- position

void SceneTrap::Relocate() {
    Creature::Relocate();
    SetMoveSpeed(float(GetAttrInt(creature_def::P_SPEED)) * EntityDefines::CMETER_TO_METER);
}

// For a trap that moves along a path, the record holds the path's id and the distance already moved in fields that have
// other meanings for other entities.
void SceneTrap::InitProperty() {
    constexpr uint32_t onPath = 5;
    Creature::InitProperty();
    const entity_attr& record = *EntityAttr();
    const int moved = int(GetAttrUInt(monster_def::P_PET_TITLE));
    const bool runs = record.movetype() == onPath;
    if (runs) m_PathID = int(record.npc_func());
    if (runs && moved != 0)
        RunPath(record.x(), record.y(), 0, 0, m_PathID, moved);
    else
        Relocate();
}

void SceneTrap::RunPath(int ctx, int cty, int, int, int id, int moved) {
    RecordOf(*this).set_x(ctx);
    RecordOf(*this).set_y(cty);
    Relocate();
    m_PathStart = Vec3{float(ctx), 0, float(cty)} * EntityDefines::CMETER_TO_METER;
    m_PathID = id;
    m_PathMoved = float(moved) * EntityDefines::CMETER_TO_METER;
    m_Path = CommonConfigModel::GetPath(id);
    if (!m_Path) LogError("{} can't follow path {}: there is none", Describe(), id);
}

void SceneTrap::CaculateMoved() {
    PathRunner way(*m_Path, false, PathRunner::Interpolation::Linear);
    const Vec3 place = m_PathStart + way.GetPathPosition(m_PathMoved / m_Path->distance);
    SetLocationXZ(place.x, place.z);
}

void SceneTrap::Update() {
    Creature::Update();
    if (!m_CanLateUpdate || !m_Path || m_Path->points.size() < 2 || !(m_Path->distance > 0)) return;
    m_PathMoved += localDeltaTime() * MoveSpeed();
    CaculateMoved();
}

// ---- visibility

bool SceneTrap::IsTrapBodyVisible() {
    if (EntityOwner::IsPlayer(EntityAttr())) return true;
    Creature* owner = nullptr;
    if (!FindOwner(owner)) return false;
    const Creature* player = EntityManager::MainPlayer();
    return owner->IsEntityOf(TYPE_OTHER_PLAYER) ? player && EntityDefines::IsSameTeam(*player, *owner)
                                                : owner->IsEntityOf(TYPE_PLAYER_PET);
}

void SceneTrap::ChangeBodyInternal(int bodyID) {
    constexpr int hiddenSoon = 1, hidden = 2;
    StopAllSequences();
    body_.Destroy();
    const int state = GetAttrInt(entity_def::C_ENTITY_AI_STATE);
    const bool mayHide = (state == hiddenSoon || state == hidden) && !IsTrapBodyVisible();
    if (mayHide && state == hidden) return;
    if (bodyID != 0) {
        body_.Play(bodyID, *this);
        const int own = GetAttrInt(entity_def::P_MODELID);
        const EffectInfo* info = EffectSystemLocator::effectManager->GetEffectInfo(own);
        if (!info) LogError("Can't find Effect config {0}", own);
        SupportChangeDir = !info || !info->disableRotation;
        if (!SupportChangeDir) SetTargetDir(Dir());
    }
    ChangeDir(GetAttrInt(entity_def::P_DIR), false);
    if (mayHide) StartSequence(DelayHide(EntityDefines::SceneTrapHideDelay));
}

Sequence SceneTrap::DelayHide(float seconds) {
    co_await Seconds(seconds);
    body_.FadeOut(nullptr);
}

void SceneTrap::RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts) {
    ChangeBodyInternal(modelId);
    RefreshWeaponBodyParts(weaponId, bodyParts);
}

// ---- buffs are refused

namespace {

struct NoBuffs : CreatureBuffs {
    using CreatureBuffs::CreatureBuffs;
    int AddBuffer(const Buff&) override {
        LogWarning("unable to add buff to obj");
        return -1;
    }
    void RemoveBuffer(int64_t, bool) override { LogWarning("unable to remove buff to obj"); }
};

}  // namespace

std::unique_ptr<IEntityModule> SceneTrap::NewModule(EntityModuleType kind) {
    return kind == EntityModuleType::CreatureBuffs ? std::make_unique<NoBuffs>(*this) : Creature::NewModule(kind);
}

// ---- removal

bool SceneTrap::CommandDead(bool, int, int64_t) {
    body_.FadeOut(transform().parent());
    return true;
}
void SceneTrap::DespawnSelf_Impl(float delay) {
    body_.Destroy();
    Creature::DespawnSelf_Impl(delay);
}

}  // namespace client
