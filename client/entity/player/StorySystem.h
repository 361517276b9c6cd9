// The player's state in cut-scenes: whether one is playing, where a jump or a train ride ends, and the train on which
// the player rides. During a cut-scene the player refuses commands.
//
//     StorySystem.Instance:SetStoryState(eStoryState.eRunning)
//     StorySystem.Instance:FroceEndTrain()          -- takes the player to the end of the ride at once
//
// All of this ends when the player leaves the game, together with the staged scenes that are visible.
#pragma once

#include "client/Common.h"
#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"

namespace client {

class Train;

enum class eStoryState : int32_t { eNone = 0, eFail = 1, eRunning = 2, eSuccess = 3, eRepeat = 4, eJump = 5 };
BOOST_DESCRIBE_ENUM(eStoryState, eNone, eFail, eRunning, eSuccess, eRepeat, eJump)

class StorySystem : public Singleton<StorySystem>, public IGameStateListener {
public:
    using LivesForever = void;
    static StorySystem* TheOne() { return &Instance(); }

    eStoryState currentStoryState() const { return m_CurrentStoryState; }
    void SetStoryState(eStoryState state);
    bool IsPlayStory() const { return m_CurrentStoryState == eStoryState::eRunning; }
    bool IsPlayJump() const { return m_CurrentStoryState == eStoryState::eJump; }

    // Stores where the player's teleport or train ride ends, in metres and degrees. A negative angle leaves the
    // direction unchanged.
    void SetJumpPositon(int dir, float x, float z, int camYaw);

    void SetTrain(Train* train);  // the player has boarded this train
    void FroceEndTrain();         // leaves the train and moves the player to the destination
    void TrainEnd(bool isMainPlayer);

    // Returns the id for CSGUIMaskManager under which overhead displays are hidden while the player jumps.
    int maskID();

    void LeaveGameState() override;
    // ends all visible staged scenes; set by the module that owns them
    static inline std::function<void()> endStagedScenes = [] {};

    BOOST_DESCRIBE_CLASS(StorySystem, (),
                         (currentStoryState, SetStoryState, IsPlayStory, IsPlayJump, SetJumpPositon, FroceEndTrain,
                          TrainEnd),
                         (), ())

    float toDir = -1, toX = 0, toZ = 0;

private:
    void RestrainPlayer() const;

    eStoryState m_CurrentStoryState = eStoryState::eNone;
    Ref<Train> mTrain;
    int m_CamYaw = -1, maskID_ = 0;
};

}  // namespace client
