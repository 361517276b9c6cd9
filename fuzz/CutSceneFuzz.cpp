/*
 * Reads arbitrary bytes as a data asset and plays it as a cutscene for three frames, with the
 * sound output set to silence. The stage is created only after the asset could be read.
 */
#include "engine/animation/Animator.h"
#include "engine/audio/AudioMixer.h"
#include "engine/content/TreeReader.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/sequencer/Director.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace engine;
    static World& world = []() -> World& {
        static World made;
        AudioMixer::Install(made, AudioMixer::Output::Silence);
        Animator::Install(made);
        Director::Install(made);
        return made;
    }();
    Log::filter = LogType::Exception;
    AssetFile file{.name = "fuzz", .bytes = Bytes(data, data + size)};
    try {
        Strong<Asset> asset = ReadDataAsset(file);
        SceneObject& stage = SceneObject::Create("stage");
        Director& director = stage.AddComponent<Director>();
        // The pointer cast gives null for an asset of another type, so the director is also tried
        // without a cutscene.
        director.SetAsset(dynamic_cast<CutScene*>(asset.get()));
        director.Play();
        for (float step : {0.0f, 0.1f, 3.0f}) world.Frame(step);
        DestroyImmediate(stage);
    } catch (const Failure&) {
    }
    // Runs after rejected input too, so every input ends with a frame.
    world.Frame(0);
    return 0;
}
