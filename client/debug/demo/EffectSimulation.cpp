#include "client/debug/demo/EffectSimulation.h"

#include "engine/core/SceneObject.h"

namespace client::EffectDebugUtils {

bool AnimatorSimulation::isActive() const {
    return animator && animator->sceneObject().activeInHierarchy();
}

void AnimatorSimulation::Recording(int frames, float startTimeOffset, float deltaTime) {
    if (!isActive()) return;
    if (animatorRecorderMode == AnimatorSimulationMode::Offline) {
        animatorRecorderMode = AnimatorSimulationMode::Record;
        animator->Rebind();
        animator->StopPlayback();
        animator->cullingMode = 0;
        animator->StartRecording(frames);
        m_StartTimeOffset = startTimeOffset;
        animator->Advance(0);
    }
    if (animatorRecorderMode != AnimatorSimulationMode::Record) return;
    m_HasRecordData = true;
    animator->Advance(deltaTime);
}

void AnimatorSimulation::StopRecording() {
    if (animatorRecorderMode != AnimatorSimulationMode::Record) return;
    animatorRecorderMode = AnimatorSimulationMode::Offline;
    if (animator) animator->StopRecording();
}

void AnimatorSimulation::StartPlayback() {
    StopRecording();
    if (!m_HasRecordData) return;
    if (isActive()) animator->StartPlayback();
    animatorRecorderMode = AnimatorSimulationMode::Playback;
}

void AnimatorSimulation::Playback(float time) {
    if (!m_HasRecordData || !animator) return;
    if (animatorRecorderMode != AnimatorSimulationMode::Playback) {
        if (!isActive() || animator->recorderMode() == RecorderMode::Record) return;
        animator->StartPlayback();
        animatorRecorderMode = AnimatorSimulationMode::Playback;
    }
    if (!isActive()) {
        animator->StopPlayback();
        animatorRecorderMode = AnimatorSimulationMode::StopPlayback;
        return;
    }
    const float at = time - m_StartTimeOffset;
    if (animator->recorderMode() != RecorderMode::Playback || at > animator->recorderStopTime()) return;
    animator->SetPlaybackTime(at);
    animator->Advance(0);
}

void ParticleSystemSimulation::Recording(float time) {
    if (m_StartPlaying || !particleSystem || !particleSystem->isPlaying()) return;
    m_StartPlaying = true;
    m_StartTimeOffset = time;
}

void ParticleSystemSimulation::Playback(float time) {
    if (!particleSystem) return;
    particleSystem->Stop(false, true);
    particleSystem->Play(false);
    particleSystem->Simulate(time - m_StartTimeOffset);
    particleSystem->Pause(false);
}

}  // namespace client::EffectDebugUtils
