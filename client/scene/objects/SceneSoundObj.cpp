#include "client/scene/objects/SceneSoundObj.h"

#include "engine/audio/AudioSource.h"

namespace client {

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
