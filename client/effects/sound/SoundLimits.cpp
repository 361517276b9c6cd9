// How many sounds play at the same time, and which one has to make room when more are wanted.
#include "client/effects/sound/SoundGroup.h"
#include "client/effects/sound/SoundManager.h"

namespace client {

SoundGroup::SoundGroup(const SoundGroupConfig& config) : SoundGroupBase(SoundGroupType::eSound), config_(config) {
    const std::string name = fmt::format("Sound2D_{}", config.groupID);
    SceneObject& root = SceneObject::Create(name, &SoundManager::Instance()->transform());
    for (int i = 0; i < config.maxSound; ++i) {
        AudioSource& source = SceneObject::Create(fmt::format("{}_{}", name, i), &root.transform())
                                  .AddComponent<AudioSource>([](AudioSource& made) { made.playOnAwake = false; });
        m_SoundList.push_back(std::make_unique<SoundEffectInfo>(config.groupID, source));
    }
}

SoundEffectInfo* SoundGroup::GetFreeSoundPlayer(int soundConfigID) const {
    using enum CanPlayMultiSameSoundMode;
    const CanPlayMultiSameSoundMode mode = config_.canPlayMultiSameSoundMode;
    SoundEffectInfo* free = nullptr;
    for (const auto& player : m_SoundList) {
        const bool same = player->soundConfigID == soundConfigID;
        if (mode == YesAndSteal && !player->isFree && same) return player.get();
        if (mode == YesAndStealFirst && same) return free;
        if (mode == No && !player->isFree && same) return free;
        if (!player->isFree) continue;
        if (mode == Yes) return player.get();
        free = player.get();
    }
    return free;
}

SoundEffectInfo* SoundGroup::Steal(int priority) {
    using enum SoundGroupDropMode;
    const SoundGroupDropMode mode = config_.soundDropMode;
    if (m_SoundList.empty() || mode == dropPlayRequest) return nullptr;
    const bool byPriority = mode == stealLowestPrioriy || mode == stealLowestPrioriyAndOldest;
    const bool byAge = mode == stealOldest || mode == stealLowestPrioriyAndOldest;
    SoundEffectInfo* victim = m_SoundList.front().get();
    for (const auto& player : m_SoundList) {
        const int lessImportant = byPriority ? victim->priority - player->priority : 0;
        const bool older = byAge && player->stamp < victim->stamp;
        if (lessImportant > 0 || (lessImportant == 0 && older)) victim = player.get();
    }
    return byPriority && priority < victim->priority ? nullptr : victim;
}

int SoundGroup::PlaySound(const std::string& bundleName, const std::string& assetName, int soundConfigID, bool loop,
                          float interval, int priority) {
    if (bundleName.empty()) return -1;
    SoundEffectInfo* player = GetFreeSoundPlayer(soundConfigID);
    if (!player) player = Steal(priority);  // what it played once rings out
    if (!player) return -1;
    return player->Play(bundleName, assetName, soundConfigID, loop, interval, priority);
}

// So those of others give way first.
int SoundManager::PriorityOfOwn(int priority) {
    constexpr int advantage = 100, highest = 999;
    return std::min(priority + advantage, highest);
}

}  // namespace client
