#include "tools/packing/MapSource.h"

#include "client/render/GrassTrunkData.h"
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

struct Plant {
    Vec3 position;
    Vec3 scale = Vec3::one;
    Quat rotation;
    uint8_t type = 0;
    BOOST_DESCRIBE_CLASS(Plant, (), (position, scale, rotation, type), (), ())
};

struct Meadow {
    float square = 10;  // side of the area whose plants belong together
    float height = 1;   // of a plant that isn't scaled
    std::vector<Plant> plants;
    BOOST_DESCRIBE_CLASS(Meadow, (), (square, height, plants), (), ())
};

Bytes WriteGrass(const std::string& text, const std::string& source) {
    const auto meadow = ReadJson<Meadow>(text, source);
    if (!(meadow.square > 0)) throw FormatError(source + ": plants are grouped by squares that have a side");
    std::map<std::pair<int, int>, client::BoundingSphereData> clumps;
    for (const Plant& plant : meadow.plants) {
        const Vec2 place = plant.position.xz() / meadow.square;
        client::BoundingSphereData& clump = clumps[{int(std::floor(place.y)), int(std::floor(place.x))}];
        const Bounds box = Bounds::FromSize(plant.position + Vec3::up * (plant.scale.y * meadow.height / 2), plant.scale * meadow.height);
        if (clump.children.empty()) clump.bounds = box;
        clump.bounds.Encapsulate(box);
        clump.children.push_back({plant.position, plant.scale, plant.rotation, plant.type});
    }
    std::vector<client::BoundingSphereData> list;
    for (auto& [square, clump] : clumps) list.push_back(std::move(clump));
    return client::GrassTrunkData::Write(list);
}

}  // namespace

void ConvertMapSource(PackedAsset& asset, const std::string& source) {
    const auto write = asset.kind == "scenedata" ? WriteSceneData : asset.kind == "grass" ? WriteGrass : nullptr;
    if (!write) return;
    json::value document = ParseJson(AsText(asset.bytes), source);
    TurnRotations(document);
    asset.bytes = write(WriteJson(document), source);
    asset.kind = "text";
    asset.file = asset.file.substr(0, asset.file.rfind('.', asset.file.rfind('.') - 1)) + ".bytes";
}

}  // namespace packing
