#include "client/script_api/game/GameTargets.h"

#include "client/entity/casts/SkillControl.h"
#include "client/entity/control/EntityMessages.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/models/BufferModel.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/world/EntityWorld.h"
#include "client/script_api/SkillInterface.h"
#include "client/script_api/entity/EntityDetector.h"
#include "engine/core/Lists.h"
#include "engine/text/Format.h"

namespace client {

static Creature& Player() {
    if (Creature* player = EntityManager::MainPlayer()) return *player;
    throw MissingObject("there is no local player");
}
static int64_t HandleOf(const Creature* creature) {
    return creature ? creature->handle() : 0;
}

// ---- the local player's target

int64_t GameTargets::GetPlayerLockedHandle() {
    const Creature* player = EntityManager::MainPlayer();
    return player ? player->currentTargetHandle() : 0;
}
void GameTargets::SetPlayerLockedHandle(int64_t t, bool postMessage) {
    if (Creature* player = EntityManager::MainPlayer()) player->SetCurrentTarget(t, postMessage);
}
bool GameTargets::PlayerTargetNextEnemyEx(int targetMaxCount, int sortType) {
    PlayerAvatar* player = PlayerAvatar::Instance();
    return player && player->TargetNextEnemy(targetMaxCount, sortType);
}

// ---- nearby entities

Creature* GameTargets::Player_FindClosestEntity(int typo, float sqrDistance, float& distance) {
    distance = 0;
    const Creature* player = EntityManager::MainPlayer();
    return player ? EntityManager_FindClosestEntity(player->handle(), typo, sqrDistance, distance) : nullptr;
}
int64_t GameTargets::Player_FindClosestEntityHandle(int typo, float sqrDistance, float& distance) {
    return HandleOf(Player_FindClosestEntity(typo, sqrDistance, distance));
}
Creature* GameTargets::EntityManager_FindClosestEntity(int64_t handle, int typo, float sqrDistance, float& distance) {
    return TheEntityWorld().FindClosestEntity(handle, typo, sqrDistance, distance);
}
int64_t GameTargets::EntityManager_FindClosestEntityHandle(int64_t handle, int typo, float sqrDistance,
                                                           float& distance) {
    return HandleOf(EntityManager_FindClosestEntity(handle, typo, sqrDistance, distance));
}

bool GameTargets::Player_IsEnemy(int64_t handle) {
    const Creature *player = EntityManager::MainPlayer(), *other = FindCreature(handle);
    return player && other && player->IsEnemy(*other);
}
bool GameTargets::Player_IsAttackable(int64_t handle) {
    const Creature *player = EntityManager::MainPlayer(), *other = FindCreature(handle);
    return player && other && player->IsAttackable(*other);
}
int64_t GameTargets::GetSceneObjectHandleFromGameObject(SceneObject* go) {
    return HandleOf(go ? go->GetComponent<Creature>() : nullptr);
}
int GameTargets::GetDropObjectCount() {
    return EntityManager::Instance() ? EntityManager::Instance()->dropObjectCount() : 0;
}
void GameTargets::ChangeMainPlayerName(int64_t handle, const std::string& name) {
    EntityMessages::ChangeName(handle, name);
}

// ---- detectors

uint32_t GameTargets::EntityDetector_StartCheck(int64_t ownerhandle, float interval, float range, float nearR,
                                                const ScriptFunction& callback, const std::vector<int>& checkargs) {
    return EntityDetector::StartCheck(ownerhandle, interval, range, nearR, callback, checkargs);
}
void GameTargets::EntityDetector_StopCheck(uint32_t key) {
    EntityDetector::StopCheck(key);
}
void GameTargets::EntityDetector_PauseCheck(uint32_t key, bool flag) {
    EntityDetector::PauseCheck(key, flag);
}

// ---- skills

// Adds or updates the skill that the row describes, if its slot is one of the player's own (1 to 4). For other slots
// returns null, or throws if the row also contains a cooldown, a type or a priority.
std::shared_ptr<SkillUsage> GameTargets::UpdateEntitySkill(Creature& creature, const Row& input) {
    const int slot = At(input, 0);
    if (slot < 1 || slot > 4) {
        if (At(input, 3) > 0 || At(input, 6) > 0 || At(input, 8) > 0)
            throw BadArgument(fmt::format("a skill in slot {} can't be set up for use: only slots 1 to 4 can", slot));
        return nullptr;
    }
    if (!SkillModel::GetSkill(At(input, 1))) throw BadArgument(fmt::format("there is no skill {}", At(input, 1)));
    return SkillControl::UpdateEntitySkill(creature, input);
}

std::shared_ptr<SkillUsage> GameTargets::UpdateSkill(const Row& input, bool add) {
    std::shared_ptr<SkillUsage> usage = UpdateEntitySkill(Player(), input);
    if (usage) Player().skills().InitializeSkillModule();
    return usage;
}
void GameTargets::CleanupSkill() {
    SkillControl::Instance().LeaveGameState();
}

int GameTargets::PlayerUseSkillSlot(int id, bool breakCurrentAI) {
    Player();  // throws without a local player
    return SkillInterface::PlayerUseSkillSlot(id, breakCurrentAI);
}
bool GameTargets::PlayerScheduleUseSkillSlot(int id) {
    Player();
    return SkillInterface::PlayerScheduleUseSkillSlot(id);
}
void GameTargets::PlayerSetSkillUserOrder(const std::vector<int>& order, int orderIndex) {
    Player().skills().SetUseSkillInOrder(order, orderIndex);
}

std::string GameTargets::GetBuffDesc(int buffID, int level, int layer) {
    const buffconfig* buff = BufferModel::Instance().GetBuffer(buffID);
    if (!buff || level > int(buff->descParam.size())) return {};
    const auto& layers = At(buff->descParam, level - 1);
    if (layer > int(layers.size())) return {};
    const auto& numbers = At(layers, layer - 1);
    const std::vector<FormatArgument> arguments(numbers.begin(), numbers.end());
    return FormatText(buff->desc, std::span<const FormatArgument>(arguments));
}

}  // namespace client
