// Where a story takes the player: whether one plays, the place where a jump or a ride ends, and the train that carries
// him. While a story runs he obeys no commands.
//
//     StorySystem.Instance:SetStoryState(eStoryState.eRunning)
//     StorySystem.Instance:FroceEndTrain()          -- at once where the ride would have taken him
//
// Leaving the game ends all of it, with the staged scenes that are up.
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

    // Where he will stand, in metres and degrees; below 0 a heading stays as it is.
    void SetJumpPositon(int dir, float x, float z, int camYaw);

    void SetTrain(Train* train);  // he has got on
    void FroceEndTrain();         // and off again, where it goes to
    void TrainEnd(bool isMainPlayer);

    // Under which a jump hides the windows.
    int maskID();

    void LeaveGameState() override;
    static inline std::function<void()> endStagedScenes = [] {};  // set by their owner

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
