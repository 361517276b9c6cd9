// What becomes of a story and its staged scenes when the player leaves the game in the middle of them.
#include "client/cutscene/stage/MovieStageScene.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/trains/Train.h"
#include "client/gui/masks/CSGUIMaskManager.h"

namespace client {

// The next hero begins without any of it.
void StorySystem::LeaveGameState() {
    SetStoryState(eStoryState::eNone);
    if (CSGUIMaskManager* masks = maskID_ != 0 ? CSGUIMaskManager::Instance() : nullptr)
        masks->UnMaskWindowWithId(maskID_);
    if (const Ref<Train> train = std::exchange(mTrain, nullptr)) train->GetOff();
    MovieStageScene::KillAll();
}

}  // namespace client
