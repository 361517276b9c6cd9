// Chooses the pose of a model, such as standing, riding or flying. Several sources can request a pose with a priority.
// The highest priority wins and also determines the height offsets.
//
//     if (poses.PushPose(10, ridingPose, offsets)) animator.SetPose(poses.currentPoseID());    // true: it changed
//     if (poses.PopPose(10)) ...
#pragma once

#include "client/actor/model/PoseHeightOffset.h"

namespace client {

struct PoseConfig {
    static constexpr int minPriority = -255, standPriority = 0, undefinedPriority = -1;
    int id = 0;  // key by which the request is removed; usually equal to the priority
    int priority = minPriority, poseID = 0;
    PoseHeightOffset poseHeightOffset;
    BOOST_DESCRIBE_CLASS(PoseConfig, (), (id, priority, poseID, poseHeightOffset), (), ())
};

class ModelPoseManager {
public:
    ModelPoseManager() { Reset(); }
    // PushPose and PopPose return whether the current pose has changed. Key 0 is the standing pose, which can't be
    // replaced or removed.
    bool PushPose(int priority, int newPoseID, const PoseHeightOffset& heightOffset) {
        return PushPose(priority, priority, newPoseID, heightOffset);
    }
    // Requests a pose under the key `inputID`. If there is already a request with this key, its pose and offsets are
    // replaced, but it keeps its priority.
    bool PushPose(int inputID, int priority, int newPoseID, const PoseHeightOffset& heightOffset);
    bool PopPose(int inputID);
    void Reset();

    const PoseConfig& currentPose() const { return m_PoseHighPriorityList.front(); }
    const PoseConfig& standPoseConfig() const;
    int currentPoseID() const { return currentPose().poseID; }
    int curPriority() const { return currentPose().priority; }
    // Returns the offsets of the current pose, or if it has none, those of the next lower pose that has some.
    const PoseHeightOffset& heightOffset() const;

private:
    std::vector<PoseConfig>::iterator Find(int id);
    std::vector<PoseConfig> m_PoseHighPriorityList;  // highest priority first; always contains the standing pose
};

// Chooses the pose of a character that may ride and fly, in this order: a pose set explicitly, the mount's, the wing's,
// the character's own.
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
    float WingOffset = 0;  // 0: use MainOffset
};

}  // namespace client
