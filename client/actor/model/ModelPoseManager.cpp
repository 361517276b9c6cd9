#include "client/actor/model/ModelPoseManager.h"

namespace client {

void ModelPoseManager::Reset() {
    const PoseHeightOffset standing = PoseHeightOffsetScriptableObject::Named("stand");
    m_PoseHighPriorityList = {{0, PoseConfig::standPriority, 0, standing}};
}

std::vector<PoseConfig>::iterator ModelPoseManager::Find(int id) {
    return std::find_if(m_PoseHighPriorityList.begin(), m_PoseHighPriorityList.end(),
                        [id](const PoseConfig& each) { return each.id == id; });
}
const PoseConfig& ModelPoseManager::standPoseConfig() const {
    return *const_cast<ModelPoseManager*>(this)->Find(0);
}

const PoseHeightOffset& ModelPoseManager::heightOffset() const {
    for (const PoseConfig& each : m_PoseHighPriorityList)
        if (each.poseHeightOffset) return each.poseHeightOffset;
    return currentPose().poseHeightOffset;
}

bool ModelPoseManager::PushPose(int inputID, int priority, int newPoseID, const PoseHeightOffset& heightOffset) {
    if (inputID == 0) return false;
    const int before = currentPoseID();
    if (auto known = Find(inputID); known != m_PoseHighPriorityList.end()) {
        known->poseID = newPoseID;
        known->poseHeightOffset = heightOffset;
    } else {
        auto lower = std::find_if(m_PoseHighPriorityList.begin(), m_PoseHighPriorityList.end(),
                                  [priority](const PoseConfig& each) { return each.priority < priority; });
        m_PoseHighPriorityList.insert(lower, {inputID, priority, newPoseID, heightOffset});
    }
    return currentPoseID() != before;
}

bool ModelPoseManager::PopPose(int inputID) {
    if (inputID == 0) return false;
    const int before = currentPoseID();
    if (auto known = Find(inputID); known != m_PoseHighPriorityList.end()) m_PoseHighPriorityList.erase(known);
    return currentPoseID() != before;
}

int PoseIDManager::PoseID() const {
    return CustomPoseID ? *CustomPoseID : IsMounting ? MountPoseID : IsWinging ? WingPoseID : MainPoseID;
}
float PoseIDManager::HeightOffset() const {
    if (CustomPoseID) return MainOffset;
    if (IsMounting) return MountOffset;
    return IsWinging && WingOffset > 0 ? WingOffset : MainOffset;
}

}  // namespace client
