#include "tools/packing/SceneDataSource.h"

#include "client/scene/loading/MapConfig.h"
#include "client/scene/objects/SESceneData.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/json/Json.h"
#include "engine/json/StrictRecords.h"
#include "tools/packing/check/CheckContent.h"

namespace packing {

using namespace engine;

namespace {

// Checks that the effects that show a trigger rectangle exist: without them, an obstacle would be an invisible wall.
void CheckEffects(const client::SESceneData& data, std::string_view text, const std::string& source) {
    for (const auto& [key, rect] : data.triggetRects) {
        if (rect.tag == client::SETriggerRectData::AttributeArea) continue;
        for (const std::string& name : rect.args) {
            if (std::ranges::any_of(data.SceneEffectList, [&](auto& effect) { return effect.name == name; })) continue;
            throw FormatError(fmt::format("{}: \"{}\" shows the effect \"{}\", which this map doesn't have, at line {}",
                                          source, rect.name, name, LineOf(text, name)));
        }
    }
}

Bytes WriteSceneData(std::string_view text, const std::string& source) {
    auto data = ReadJsonStrictly<client::SESceneData>(text, source);
    CheckEffects(data, text, source);
    auto nameByKey = [](auto& table) {
        for (auto& [key, record] : table)
            if (record.id == 0) record.id = key;
    };
    nameByKey(data.wayPoints);
    nameByKey(data.triggetRects);
    for (client::SceneObjConfig& sound : data.SceneAudioList) {
        const auto audio = sound.configJsonData ? sound.configJsonData->audioSourceData : std::nullopt;
        if (!audio) continue;
        if (audio->volume <= 0 || std::max(audio->minDistance, audio->maxDistance) <= 0)
            LogWarning("{}: nobody hears \"{}\" without a \"volume\" and, if it is spatial, a \"maxDistance\"", source,
                       sound.name);
        if (sound.activeBoundRadius == 0)
            sound.activeBoundRadius = audio->maxDistance * audio->maxDistance;  // the client compares squared distances
    }
    return data.Save();
}

}  // namespace

void ConvertSceneData(PackedAsset& asset, const std::string& source) {
    if (asset.kind == "scenedata")
        asset.bytes = WriteSceneData(AsText(asset.bytes), source);
    else if (asset.kind == "mapconfig")
        asset.bytes = ReadJsonStrictly<client::MapConfig>(AsText(asset.bytes), source).Write();
    else
        return;
    BecomeText(asset);
}

}  // namespace packing
