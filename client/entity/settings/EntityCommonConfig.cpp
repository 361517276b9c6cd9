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

const EntityCombineBodyConfig::Parameters* EntityCombineBodyConfig::GetAnimatorParameter(int bodyPart) {
    auto [entry, isNew] = animatorParameterHash.emplace(bodyPart, std::nullopt);
    auto found = animatorParameter.find(bodyPart);
    if (isNew && found != animatorParameter.end()) {
        entry->second.emplace();
        for (auto& [name, value] : found->second) (*entry->second)[Animator::StringToHash(name)] = value;
    }
    return entry->second ? &*entry->second : nullptr;
}

void EntityCombineBodyConfig::Apply(int bodyPart, Animator& animator) {
    if (const Parameters* parameters = GetAnimatorParameter(bodyPart))
        for (auto [hash, value] : *parameters) animator.SetInteger(hash, value);
}

void EntityCombineBodyConfig::Reset(int bodyPart, Animator& animator) {
    if (const Parameters* parameters = GetAnimatorParameter(bodyPart))
        for (auto [hash, value] : *parameters) animator.SetInteger(hash, 0);
}

const FootEffectInfo* FootEffectConfig::GetConfig(int id) const {
    auto found = data.find(id);
    return found == data.end() ? nullptr : &found->second;
}

}  // namespace client
