// What can break into a cut-scene: no attack, for the hero takes no commands while a story moves him. Leaving the game,
// or being thrown out of it, ends all of it.
#include "client/action/command/MoveCommands.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/trains/Train.h"
#include "client/entity/world/EntityManager.h"
#include "client/gui/masks/CSGUIMaskManager.h"

namespace client {

void StorySystem::SetStoryState(eStoryState state) {
    m_CurrentStoryState = state;
    RestrainPlayer();
}

void StorySystem::RestrainPlayer() const {
    if (Creature* player = EntityManager::MainPlayer())
        player->SetAbnormalCondition(eAbnormalConditions::eStory, IsPlayStory(), false);
}

// A story moves him itself; on the way through a teleport point only the next teleport counts.
void PlayerAvatar::RunCommand(CommandPtr command) {
    const auto* teleport = dynamic_cast<const TeleportCommand*>(RunningMainCommand());
    const bool departs = IsTeleporting() && teleport && teleport->isTeleportPoint();
    if (departs && command->CommandType() != eCommandType::eTeleportCommand) return;
    if (!GetAbnormalCondition(eAbnormalConditions::eStory)) PlayerAvatarBase::RunCommand(std::move(command));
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
