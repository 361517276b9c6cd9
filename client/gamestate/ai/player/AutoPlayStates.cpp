// What auto-play turns to first: its current target, loot or other enemies. With `pickupFirstInHook`, which is set on
// all maps but open fields, loot comes before the current target.
#include "client/gamestate/ai/player/AutoPlayStates.h"

#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "client/gamestate/ai/player/AutoPlayLoot.h"
#include "engine/core/Time.h"

namespace client {

void AIStateHookIdle::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePlayerBase::Enter(oldstate, args);
    m_NotifyNoEnemyTimePassed = 0;
    m_CheckDropObjectCnt = 0;
}

// Does nothing while the user steers with the joystick, since the player would walk back to the drop.
bool AIStateHookIdle::PickUp() {
    if (PlayerAvatarControl::IsJoyMove()) return false;
    Creature* drop = AutoPlayLoot::LookForClosestDropObject(*m_Player);
    if (drop) ChangeState(AIDefines::state_pickup, {drop});
    return drop;
}

void AIStateHookIdle::SelfUpdate() {
    if (OptionInterface::pickupFirstInHook && PickUp()) return;
    if (m_Player->CurrentTargetPtr()->IsVaild()) {
        ChangeState(AIDefines::state_seek_and_chase);
        return;
    }
    const EntityManager* entities = EntityManager::Instance();
    if (OptionInterface::enableAIHookSearchDropObject && entities && entities->dropObjectCount() > 0 &&
        (PickUp() || ++m_CheckDropObjectCnt < 5))
        return;
    CheckEnemies();
}

void AIStateHookIdle::CheckEnemies() {
    m_CheckDropObjectCnt = 0;
    if (AwareEnemyInRange()) {
        ChangeState(AIDefines::state_seek_and_chase);
        return;
    }
    m_NotifyNoEnemyTimePassed += Time::delta();
    if (m_NotifyNoEnemyTimePassed >= OptionInterface::Notify_AIHOOK_NOENEMY) {
        m_NotifyNoEnemyTimePassed = 0;
        m_Player->OnEntityEvent(eEntityEvent::eNoEnemyInAIHook);
    }
    if (OptionInterface::enableAIHookSearchDropObject) PickUp();
}

}  // namespace client
