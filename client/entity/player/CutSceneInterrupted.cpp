// What can break into a cut-scene: nothing that the hero would do by himself, for a story moves him. What the server
// does to him counts as ever. Leaving the game, or being thrown out of it, ends all of it.
#include "client/action/command/MoveCommands.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/trains/Train.h"
#include "client/entity/world/EntityManager.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "engine/math/Numbers.h"

namespace client {

void StorySystem::SetStoryState(eStoryState state) {
    m_CurrentStoryState = state;
    RestrainPlayer();
}

void StorySystem::RestrainPlayer() const {
    if (Creature* player = EntityManager::MainPlayer())
        player->SetAbnormalCondition(eAbnormalConditions::eStory, IsPlayStory(), false);
}

// Without its command he would be caught in a state that only that ends: dead, teleported, in a body that isn't his.
static bool ChangesLifePlaceOrBody(eCommandType type) {
    return type == eCommandType::eTeleportCommand || type == eCommandType::eDeadCommand ||
           type == eCommandType::eReliveCommand || type == eCommandType::eAwakeCommand;
}
static bool IsDoneToHim(eCommandType type) {
    return ChangesLifePlaceOrBody(type) || type == eCommandType::eFlowReactCommand;
}

// A story moves him itself; on the way through a teleport point even a blow comes too late.
void PlayerAvatar::RunCommand(CommandPtr command) {
    const eCommandType type = command->CommandType();
    const auto* teleport = dynamic_cast<const TeleportCommand*>(RunningMainCommand());
    const bool departs = IsTeleporting() && teleport && teleport->isTeleportPoint();
    if (departs && !ChangesLifePlaceOrBody(type)) return;
    if (GetAbnormalCondition(eAbnormalConditions::eStory) && !IsDoneToHim(type)) return;
    PlayerAvatarBase::RunCommand(std::move(command));
}

// Nobody would see how he gets there, and the end of a played one could end the story.
bool PlayerAvatar::CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw,
                                   bool isTeleportPoint) {
    if (GetAbnormalCondition(eAbnormalConditions::eStory)) {
        StopMainCommand();  // which may be a teleport to somewhere else
        TeleportImmediate(ToInt(dir), x, y, ToInt(camYaw), true);
    } else {
        PlayerAvatarBase::CommandTeleport(x, y, extraid, bid, dir, camYaw, isTeleportPoint);
        isDeparture_ = isTeleportPoint;  // not before: the end of another one may have been played just now
    }
    return true;
}

// The next hero begins without any of it.
void StorySystem::LeaveGameState() {
    SetStoryState(eStoryState::eNone);
    if (CSGUIMaskManager* masks = maskID_ != 0 ? CSGUIMaskManager::Instance() : nullptr)
        masks->UnMaskWindowWithId(maskID_);
    if (const Ref<Train> train = std::exchange(mTrain, nullptr)) train->GetOff();
    endStagedScenes();
}

}  // namespace client
