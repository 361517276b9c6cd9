// Who decides how a model holds itself: standing, riding, flying. Each source asks for a pose with a priority; the
// highest wins and brings its height offsets.
//
//     if (poses.PushPose(10, ridingPose, offsets)) animator.SetPose(poses.currentPoseID());    // true: it changed
//     if (poses.PopPose(10)) ...
#pragma once

#include "client/actor/model/PoseHeightOffset.h"

namespace client {

struct PoseConfig {
    static constexpr int minPriority = -255, standPriority = 0, undefinedPriority = -1;
    int id = 0;  // its key; mostly the priority
    int priority = minPriority, poseID = 0;
    PoseHeightOffset poseHeightOffset;
    BOOST_DESCRIBE_CLASS(PoseConfig, (), (id, priority, poseID, poseHeightOffset), (), ())
};

class ModelPoseManager {
public:
    ModelPoseManager() { Reset(); }
    // Both tell whether the current pose has changed. Key 0 is the standing pose, which stays.
    bool PushPose(int priority, int newPoseID, const PoseHeightOffset& heightOffset) {
        return PushPose(priority, priority, newPoseID, heightOffset);
    }
    // A key that is there keeps its priority.
    bool PushPose(int inputID, int priority, int newPoseID, const PoseHeightOffset& heightOffset);
    bool PopPose(int inputID);
    void Reset();

    const PoseConfig& currentPose() const { return m_PoseHighPriorityList.front(); }
    const PoseConfig& standPoseConfig() const;
    int currentPoseID() const { return currentPose().poseID; }
    int curPriority() const { return currentPose().priority; }
    const PoseHeightOffset& heightOffset() const { return currentPose().poseHeightOffset; }

private:
    std::vector<PoseConfig>::iterator Find(int id);
    std::vector<PoseConfig> m_PoseHighPriorityList;  // highest first; the standing pose is always among them
};

// Chooses between the poses of a figure that may ride and fly: one set by hand goes before the mount's, that before the
// wing's, and its own comes last.
class PoseIDManager {
public:
    int PoseID() const;
    float HeightOffset() const;

    int MainPoseID = 0;
    float MainOffset = 0;
    std::optional<int> CustomPoseID;
    bool IsMounting = false, IsWinging = false;
    int MountPoseID = 0, WingPoseID = 0;
    float MountOffset = 0;
    float WingOffset = 0;  // 0: the main one
};

}  // namespace client
