// Shows an effect at any point of its duration, for skill previews. The movement is recorded once and can then be
// viewed at any time, forwards and backwards.
//
//     for (float t = 0; t < 2; t += 1 / 30.0f) hero.Recording(60, 0, 1 / 30.0f);
//     hero.Playback(1.2f);
//     sparks.Playback(1.2f);
#pragma once

#include "engine/animation/Animator.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client::EffectDebugUtils {

using namespace engine;

enum class AnimatorSimulationMode { Offline = 0, Playback = 1, Record = 2, StopPlayback = 3 };
BOOST_DESCRIBE_ENUM(AnimatorSimulationMode, Offline, Playback, Record, StopPlayback)

class AnimatorSimulation {
public:
    static constexpr int frameRate = 30;
    Ref<Animator> animator;
    AnimatorSimulationMode animatorRecorderMode = AnimatorSimulationMode::Offline;

    // Records a step of `deltaTime`. The first call starts the recording, which keeps the newest `frames` steps.
    void Recording(int frames, float startTimeOffset, float deltaTime);
    void StopRecording();
    void StartPlayback();
    void Playback(float time);

private:
    bool isActive() const;

    bool m_HasRecordData = false;
    float m_StartTimeOffset = 0;
};

class ParticleSystemSimulation {
public:
    Ref<ParticleSystem> particleSystem;

    // call this in each frame: stores the first `time` at which the system is playing, as its start
    void Recording(float time);
    void Playback(float time);

private:
    float m_StartTimeOffset = 0;
    bool m_StartPlaying = false;
};

// Marker for an editor, whose scene view follows the object.
MARKER(SyncSceneView)

}  // namespace client::EffectDebugUtils
