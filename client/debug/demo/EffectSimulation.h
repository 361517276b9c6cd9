// Shows an effect at any moment of its life, for who previews skills: what moved is recorded once, then looked at back
// and forth.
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

    // A step of `deltaTime`; the first call begins. Keeps the newest `frames`.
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

    void Recording(float time);  // notes when it begins to play
    void Playback(float time);

private:
    float m_StartTimeOffset = 0;
    bool m_StartPlaying = false;
};

// Marks, for an editor, whose view follows.
MARKER(SyncSceneView)

}  // namespace client::EffectDebugUtils
