#include "sample/program/Ambience.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/effects/sound/SoundDataModel.h"

namespace sample {

void Ambience::Start() {
    static client::SoundDataModel sounds;
    if (const client::AssetData* data = sounds.GetAssetData(sound))
        client::AssetLoader::LoadAsset<AudioClip>(data->assetBundleName, data->assetName, {this, &Ambience::OnSound});
}

void Ambience::OnSound(AudioClip* clip, const client::AssetRefPtr& bundle) {
    if (!clip) return;
    holder_.SetAssetRef(bundle);
    AudioSource& source = sceneObject().AddComponent<AudioSource>([&](AudioSource& made) {
        made.loop = made.spatial = true;
        made.maxDistance = reach;
        made.minDistance = reach * 0.1f;
        made.volume = volume;
    });
    source.SetClip(Strong<AudioClip>(clip));
    source.Play();
}

}  // namespace sample
