// Plays sounds with the settings of the bound AudioSource, at the volume that all cut-scenes share. Sounds that overlap
// fade into each other.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/sequencer/CutScene.h"

namespace engine {

struct TimelineExtensions {
    // The volume of all cut-scenes. A change applies to cut-scenes that begin afterwards.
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
