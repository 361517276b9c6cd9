#include "client/scene/groundevents/GroundEffects.h"

namespace client {

int GroundEffectAsset::GetEffect(int index, const std::vector<int>& effects) {
    if (effects.empty()) return 0;
    return index >= 0 && index < std::ssize(effects) ? effects[size_t(index)] : effects[0];
}

uint8_t SceneGroundEffectAsset::GetGroundTypeIndex(int index) const {
    return index >= 0 && index < std::ssize(groundTypeIndexs) ? groundTypeIndexs[size_t(index)] : 0;
}

const GroundEffectAsset* SceneGroundEffectAsset::GetGroundEffect(int gridIndex) const {
    const size_t type = GetGroundTypeIndex(gridIndex);
    return type > 0 && type <= groundEffects.size() ? groundEffects[type - 1].get() : nullptr;
}

bool SceneGroundEffectAsset::GetFootMarkEffect(int gridIndex, int index, int& runEffectId,
                                               int& runEffectSoundId) const {
    const GroundEffectAsset* ground = GetGroundEffect(gridIndex);
    runEffectId = ground ? GroundEffectAsset::GetEffect(index, ground->runEffects) : 0;
    runEffectSoundId = ground ? GroundEffectAsset::GetEffect(index, ground->runSounds) : 0;
    return ground;
}

namespace {

void Replace(int& id, int key, const std::vector<GroundEffectData>& known, bool hasFallback, int fallback) {
    auto found = std::find_if(known.begin(), known.end(), [&](const auto& each) { return each.sourceID == key; });
    if (found != known.end())
        id = found->targetID;
    else if (hasFallback)
        id = fallback;
}

}  // namespace

void GroundEffectTranslatorAsset::Translate(int& effectID, int& soundID) const {
    Replace(effectID, effectID, m_EffectID, m_SupportFallbackEffectID, m_FallbackEffectID);
    Replace(soundID, soundID, m_SoundID, m_SupportFallbackSoundID, m_FallbackSoundID);
}

}  // namespace client
