#include "tools/packing/SceneDataSource.h"

#include "client/scene/SESceneData.h"
#include "engine/json/Json.h"
#include "engine/json/Records.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

// People write degrees, records hold four numbers.
void TurnRotations(json::value& value) {
    if (json::array* list = value.if_array())
        for (json::value& each : *list) TurnRotations(each);
    json::object* object = value.if_object();
    if (!object) return;
    for (auto& [key, member] : *object) {
        TurnRotations(member);
        if (key != "rotation" || !member.is_array() || member.get_array().size() != 3) continue;
        const Quat turned = Quat::Euler(ReadJson<Vec3>(WriteJson(member), "rotation"));
        member = json::array{turned.x, turned.y, turned.z, turned.w};
    }
}

Bytes WriteSceneData(const std::string& text, const std::string& source) {
    auto data = ReadJson<client::SESceneData>(text, source);
    auto nameByKey = [](auto& table) {
        for (auto& [key, record] : table)
            if (record.id == 0) record.id = key;
    };
    nameByKey(data.wayPoints);
    nameByKey(data.triggetRects);
    for (client::SceneObjConfig& sound : data.SceneAudioList)
        if (sound.activeBoundRadius == 0 && sound.configJsonData && sound.configJsonData->audioSourceData) {
            const float reach = sound.configJsonData->audioSourceData->maxDistance;
            sound.activeBoundRadius = reach * reach;  // the client compares squares
        }
    return data.Save();
}

}  // namespace

void ConvertSceneData(PackedAsset& asset, const std::string& source) {
    if (asset.kind != "scenedata") return;
    json::value document = ParseJson(AsText(asset.bytes), source);
    TurnRotations(document);
    asset.bytes = WriteSceneData(WriteJson(document), source);
    asset.kind = "text";
    asset.file = asset.file.substr(0, asset.file.rfind('.', asset.file.rfind('.') - 1)) + ".bytes";
}

}  // namespace packing
