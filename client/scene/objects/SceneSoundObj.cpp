#include "client/scene/objects/SceneSoundObj.h"

#include "client/effects/sound/SoundManager.h"
#include "engine/audio/AudioSource.h"

namespace client {

void SceneSoundObj::Awake() {
    DynamicObjBase::Awake();
    auto* audio = GetComponent<AudioSource>();
    if (SoundManager* sounds = SoundManager::Instance(); sounds && audio) sounds->AddSceneSound(*audio);
}

void SceneSoundObj::OnDestroy() {
    auto* audio = GetComponent<AudioSource>();
    if (SoundManager* sounds = SoundManager::Instance(); sounds && audio) sounds->RemoveSceneSound(*audio);
    DynamicObjBase::OnDestroy();
}

void SceneSoundObj::SetAudioSourceData(const SceneObjAudio& data) {
    auto* audio = GetComponent<AudioSource>();
    if (!audio) return;
    audio->SetLoop(data.loop);
    audio->volume = data.volume;
    audio->minDistance = data.minDistance;
    audio->maxDistance = data.maxDistance;
    audio->priority = data.priority;
}

}  // namespace client
