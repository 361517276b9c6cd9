#include "client/entity/settings/EntityCommonConfig.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/math/Numbers.h"

namespace client {

bool SwinConfig::GetBoatConfig(int value, const BoatConfig*& boat) const {
    boat = nullptr;
    for (const BoatConfig& each : boatConfigs)
        if (value & ShiftLeft(1, each.rshift)) {
            boat = &each;
            return true;
        }
    return false;
}

bool EntityCommonConfig::IsRestoreAnimationAfterChangeBody(int animatorID, const RestoreAnimationInfo*& info) const {
    auto found = RestoreAnimationAfterChangeBodyMap.find(animatorID);
    info = found == RestoreAnimationAfterChangeBodyMap.end() ? nullptr : &found->second;
    return info != nullptr;
}

const PoseConfig& EntityCommonConfig::GetPoseConfig(int poseID) {
    if (poseConfig) {
        for (const PoseConfig& pose : *poseConfig)
            if (pose.poseID == poseID) return pose;
        LogError("Try to get pose {} return default priority {}", poseID, int(PoseConfig::minPriority));
    }
    m_DefaultPoseConfig.poseID = poseID;
    return m_DefaultPoseConfig;
}

const FootEffectInfo* FootEffectConfig::GetConfig(int id) const {
    auto found = data.find(id);
    return found == data.end() ? nullptr : &found->second;
}

}  // namespace client
