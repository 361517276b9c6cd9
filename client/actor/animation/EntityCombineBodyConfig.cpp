#include "client/actor/animation/EntityCombineBodyConfig.h"

namespace client {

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

}  // namespace client
