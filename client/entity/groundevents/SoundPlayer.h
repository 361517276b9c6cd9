// Plays sounds that a model's clips name, for creatures of chosen kinds only: the same model is heard on the local
// player and silent on a hundred others.
#pragma once

#include "client/entity/world/eEntityType.h"
#include "engine/core/Component.h"

namespace client {

class SoundPlayer : public Component {
public:
    enum class ePlayMode { PlayNow, PlayAndStopLastSound, SkipIfAnySoundIsPlaying, SkipIfSameSoundIsPlaying };
    BOOST_DESCRIBE_NESTED_ENUM(ePlayMode, PlayNow, PlayAndStopLastSound, SkipIfAnySoundIsPlaying,
                               SkipIfSameSoundIsPlaying)

    int priority = 999;
    ePlayMode playMode = ePlayMode::PlayNow;
    std::vector<eEntityType> supportEntityTypes{eEntityType::TYPE_MAIN_PLAYER};

    void Play(int soundID);
    void Stop();

    void OnEnable() override { m_EntityType.reset(); }
    void OnDisable() override { Stop(); }

    BOOST_DESCRIBE_CLASS(SoundPlayer, (Component), (priority, playMode, supportEntityTypes, Play, Stop), (), ())

private:
    bool IsSupport();
    bool ShouldSkip(int soundID) const;

    std::optional<int> m_EntityType;  // none before the first sound
    int m_SoundHandle = 0, m_SoundID = 0;
};

}  // namespace client
