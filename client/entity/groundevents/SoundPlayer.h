// Plays sounds triggered by a model's animation clips, but only for some kinds of creatures: the same model can be
// heard on the local player and stays silent on a hundred others.
#pragma once

#include "client/net/eEntityType.h"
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

    std::optional<int> m_EntityType;  // type of the creature; empty until the first sound is requested
    int m_SoundHandle = 0, m_SoundID = 0;
};

}  // namespace client
