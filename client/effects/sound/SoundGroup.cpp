#include "client/effects/sound/SoundGroup.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/effects/sound/SoundManager.h"
#include "engine/core/Time.h"

namespace client {

// ---- SoundEffectInfo: one of the group's players

std::unordered_map<int, SoundEffectInfo*>& SoundEffectInfo::Playing() {
    static std::unordered_map<int, SoundEffectInfo*> playing;
    return playing;
}
SoundEffectInfo* SoundEffectInfo::Player(int handle) {
    auto found = Playing().find(handle);
    return found == Playing().end() ? nullptr : found->second;
}
int SoundEffectInfo::SoundHandleForGroupID(int handle) {
    const SoundEffectInfo* player = Player(handle);
    return player ? player->group_.id() : -1;
}

int SoundEffectInfo::Play(const std::string& bundleName, const std::string& assetName, int newConfigID, bool loop,
                          float newInterval, int newPriority, Loudness newLoudness) {
    static int s_handle_counter = 1;
    Reset();
    soundConfigID = newConfigID;
    m_Handle = ++s_handle_counter;
    Playing()[m_Handle] = this;
    isFree = false;
    m_BundleName = bundleName;
    m_AssetName = assetName;
    m_IsLoop = loop;
    interval = newInterval;
    priority = newPriority;
    loudness_ = std::move(newLoudness);
    stamp = Time::realTime();
    // a copy: if the sound can't be played, `Reset` clears `m_Handle` before this function returns
    const int handle = m_Handle;
    auto cached = SoundManager::Instance()->audioClipAssetCacheGroup().GetFromCache<AudioClip>(bundleName, assetName);
    if (cached.asset)
        OnResourceLoaded(handle, cached.asset, cached.assetRef);
    else
        AssetLoader::LoadAsset<AudioClip>(
            bundleName, assetName,
            [handle](AudioClip* clip, const AssetRefPtr& bundle) { OnResourceLoaded(handle, clip, bundle); },
            {.priority = eABLoadPriority::eBelowNormal});
    return handle;
}

void SoundEffectInfo::OnResourceLoaded(int handle, AudioClip* clip, const AssetRefPtr& bundle) {
    SoundEffectInfo* player = Player(handle);
    if (!player) return;  // the sound was stopped, or replaced by another one
    if (clip)
        player->Begin(*clip, bundle);
    else
        player->Reset();
}

static float Now(const Loudness& loudness) {
    return loudness ? loudness() : 1;
}

static Sequence ReleaseAfter(AssetRefPtr bundle, float seconds) {
    co_await Seconds(seconds);
    bundle = nullptr;
}

void SoundEffectInfo::Begin(AudioClip& clip, const AssetRefPtr& bundle) {
    SoundManager& manager = *SoundManager::Instance();
    manager.AddAssetRef(bundle, !m_IsLoop && clip.length() < SHORT_SOUND_LENGTH);
    manager.audioClipAssetCacheGroup().OnAssetLoad(m_BundleName, m_AssetName, &clip, bundle);
    assetRef_ = bundle;
    if (!audioSource) return Reset();
    audioSource->loop = false;
    if (!m_IsLoop) {
        audioSource->PlayOneShot(&clip, group_.LeftOf(Now(loudness_), soundConfigID));
        const float seconds = clip.length() + 0.5f;
        waiting_ = manager.StartSequence(ResetAfter(m_Handle, seconds));
        manager.StartSequence(ReleaseAfter(bundle, seconds));  // another sound may replace this one before its end
        return;
    }
    audioSource->SetClip(&clip);
    audioSource->volume = Now(loudness_);
    if (interval > 0) {
        waiting_ = manager.StartSequence(PlayAgainAndAgain(m_Handle, clip.length() + 0.5f + interval));
    } else {
        audioSource->loop = true;
        audioSource->Play();
    }
}

Sequence SoundEffectInfo::ResetAfter(int handle, float seconds) {
    co_await Seconds(seconds);
    SoundEffectInfo* player = Player(handle);
    if (!player) co_return;
    player->waiting_ = {};
    player->Reset();
}
Sequence SoundEffectInfo::PlayAgainAndAgain(int handle, float period) {
    while (SoundEffectInfo* player = Player(handle)) {
        if (!player->audioSource) co_return;
        player->audioSource->PlayOneShot(player->audioSource->clip());
        co_await Seconds(period);
    }
}

void SoundEffectInfo::FollowLoudness() {
    if (m_IsLoop && audioSource && audioSource->clip()) audioSource->volume = Now(loudness_);
}

void SoundEffectInfo::Stop() {
    if (audioSource) audioSource->Stop();
    group_.ForgetStart(soundConfigID);
    Reset();
}

void SoundEffectInfo::Reset() {
    std::exchange(waiting_, {}).Stop();
    Playing().erase(std::exchange(m_Handle, 0));
    assetRef_ = nullptr;
    loudness_ = nullptr;
    isFree = true;
    m_IsLoop = false;
    soundConfigID = priority = 0;
    stamp = 0;
    if (!audioSource) return;
    audioSource->SetClip(nullptr);
    audioSource->volume = 1;
}

// ---- SoundGroup

SoundGroup::SoundGroup(const SoundGroupConfig& config) : SoundGroupBase(SoundGroupType::eSound), config_(config) {
    const std::string name = fmt::format("Sound2D_{}", config.groupID);
    SceneObject& root = SceneObject::Create(name, &SoundManager::Instance()->transform());
    for (int i = 0; i < config.maxSound; ++i) {
        AudioSource& source = SceneObject::Create(fmt::format("{}_{}", name, i), &root.transform())
                                  .AddComponent<AudioSource>([](AudioSource& made) { made.playOnAwake = false; });
        m_SoundList.push_back(std::make_unique<SoundEffectInfo>(*this, source));
    }
}

SoundEffectInfo* SoundGroup::Find(int handleId) const {
    for (const auto& player : m_SoundList)
        if (!player->isFree && player->handle() == handleId) return player.get();
    return nullptr;
}
bool SoundGroup::StopSound(int handleId) {
    SoundEffectInfo* player = Find(handleId);
    if (player) player->Stop();
    return player;
}
void SoundGroup::StopAllSound() {
    for (const auto& player : m_SoundList) player->Stop();
}
void SoundGroup::Clear() {
    for (const auto& player : m_SoundList) player->Reset();
}
void SoundGroup::Update() {
    for (const auto& player : m_SoundList) player->FollowLoudness();
}
void SoundGroup::SetMute(bool value) {
    SoundGroupBase::SetMute(value);
    for (const auto& player : m_SoundList)
        if (player->audioSource) player->audioSource->groupMute = value;
}
void SoundGroup::SetVolume(float value) {
    SoundGroupBase::SetVolume(value);
    for (const auto& player : m_SoundList) Apply(player->audioSource.get());
}

// ---- how many sounds play at the same time, and which one is replaced when there is no free player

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
    for (const auto& player : m_SoundList)
        if (player->IsUnheard()) return player.get();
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

float SoundGroup::LeftOf(float loudness, int soundConfigID) {
    constexpr double moment = 0.03;  // seconds between two sounds, below which they count as simultaneous
    const Start now{Time::frameCount(), Time::realTime(), 0};
    Start& last = starts_.try_emplace(soundConfigID, now).first->second;
    // All sounds of a frame start together, however long the frame takes.
    if (last.frame != now.frame && now.time - last.time >= moment) last = now;
    const float left = std::max(loudness - last.loudness, 0.0f);
    last.loudness += left;
    return left;
}

int SoundGroup::PlaySound(const std::string& bundleName, const std::string& assetName, int soundConfigID, bool loop,
                          float interval, int priority, Loudness loudness) {
    if (bundleName.empty()) return -1;
    SoundEffectInfo* player = GetFreeSoundPlayer(soundConfigID);
    // If no player is free, replaces the sound of a busy one. What that player has started with PlayOneShot still plays
    // to its end.
    if (!player) player = Steal(priority);
    if (player && !player->isFree && Now(loudness) == 0) return -1;  // a sound out of earshot replaces nothing
    return player ? player->Play(bundleName, assetName, soundConfigID, loop, interval, priority, std::move(loudness))
                  : -1;
}

}  // namespace client
