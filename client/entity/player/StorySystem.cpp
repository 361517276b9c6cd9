/*
 * Keeps the cut-scene state and the player's train, and applies both to the main player.
 * SetJumpPositon must come before FroceEndTrain and TrainEnd, since they read the destination and
 * camera angle it stored. LeaveGameState clears the state, the mask and the train, but leaves that
 * destination as it is.
 */
#include "client/entity/player/StorySystem.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/trains/Train.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "engine/math/Numbers.h"

namespace client {

// ---- whether a cut-scene is playing. The player then refuses most commands (PlayerAvatar::RunCommand).

void StorySystem::SetStoryState(eStoryState state) {
    m_CurrentStoryState = state;
    RestrainPlayer();
}

// Only eRunning sets the condition; any other state, eJump included, lifts it.
void StorySystem::RestrainPlayer() const {
    if (Creature* player = EntityManager::MainPlayer())
        player->SetAbnormalCondition(eAbnormalConditions::eStory, IsPlayStory(), false);
}

// ---- jumps and train rides

void StorySystem::SetJumpPositon(int dir, float x, float z, int camYaw) {
    toDir = float(dir);
    toX = x;
    toZ = z;
    m_CamYaw = camYaw;
}

// The id is drawn on first use and then kept. Zero means none was drawn, so LeaveGameState has
// nothing to unmask.
int StorySystem::maskID() {
    if (maskID_ == 0) maskID_ = CSGUIMaskManager::NextId();
    return maskID_;
}

void StorySystem::SetTrain(Train* train) {
    mTrain = train;
}

void StorySystem::FroceEndTrain() {
    if (!mTrain) return;
    if (!mTrain->IsRunning()) return LogError("FroceEndTrain error");
    // The member is emptied before GetOff, so code run from there finds no train; the local Ref is
    // used for the call. A train that isn't running stays set.
    const Ref<Train> train = std::exchange(mTrain, nullptr);
    if (Creature* player = EntityManager::MainPlayer()) player->StopMove(false, true);
    train->GetOff();
    if (Creature* player = EntityManager::MainPlayer())
        player->TeleportImmediate(ToInt(toDir), toX, toZ, m_CamYaw, false);
}

void StorySystem::TrainEnd(bool isMainPlayer) {
    if (isMainPlayer) MapCameraLocator::SetCameraXAxisValue(float(m_CamYaw));
}

// ---- leaving the game, also by a disconnection

// Resets everything for the next character.
void StorySystem::LeaveGameState() {
    SetStoryState(eStoryState::eNone);
    if (CSGUIMaskManager* masks = maskID_ != 0 ? CSGUIMaskManager::Instance() : nullptr)
        masks->UnMaskWindowWithId(maskID_);
    if (const Ref<Train> train = std::exchange(mTrain, nullptr)) train->GetOff();
    endStagedScenes();
}

}  // namespace client
