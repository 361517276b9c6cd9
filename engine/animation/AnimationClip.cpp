#include "engine/animation/AnimationClip.h"

namespace engine {

// Normalizes all keys, and flips signs so that the blend of two neighbouring keys takes the shorter way (q and -q are
// the same rotation). Code that samples the keys relies on both.
static void Align(std::vector<Quat>& keys) {
    for (size_t i = 0; i < keys.size(); ++i) {
        keys[i] = keys[i].normalized();
        if (i > 0 && Dot(keys[i - 1], keys[i]) < 0) keys[i] = {-keys[i].x, -keys[i].y, -keys[i].z, -keys[i].w};
    }
}

const KeyRhythms& AnimationClip::rhythms() {
    if (rhythms_) return *rhythms_;
    rhythms_.emplace();
    const std::vector<float>* last = nullptr;
    for (int bone = 0; bone < int(bones_.size()); ++bone) {
        Align(bones_[size_t(bone)].rotation.values);
        std::array<int, 3>& channels = rhythms_->ofChannel.emplace_back(std::array{-1, -1, -1});
        for (int channel = 0; channel < 3; ++channel) {
            const std::vector<float>* times = bones_[size_t(bone)].Times(channel);
            if (!times) continue;
            if (!last || *last != *times) rhythms_->all.emplace_back(bone, channel);
            last = times;
            channels[size_t(channel)] = int(rhythms_->all.size()) - 1;
        }
    }
    return *rhythms_;
}

}  // namespace engine
