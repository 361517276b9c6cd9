// Plays sounds from the bound source, with its settings but as loud as all cut-scenes; those that overlap fade.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/sequencer/CutScene.h"

namespace engine {

struct TimelineExtensions {
    // Of all cut-scenes; reaches those that begin afterwards.
    static float audioSoundVolume;
};

class AudioTrackClip : public ClipAsset {
public:
    Strong<AudioClip> clip;
    bool loop = false;
    float volume = 1;
    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph& graph) override;
    BOOST_DESCRIBE_CLASS(AudioTrackClip, (ClipAsset), (clip, loop, volume), (), ())
};

class AudioTrack : public CutSceneTrack {
public:
    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject& owner, int inputCount) override;
    BOOST_DESCRIBE_CLASS(AudioTrack, (CutSceneTrack), (), (), ())
};

}  // namespace engine
