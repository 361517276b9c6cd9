// Finds teleports that players can't reach, or after which they would be stuck.
#include "client/scene/ground/ASNodeInfoList.h"
#include "client/scene/objects/SESceneData.h"
#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "tools/packing/MapParts.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/Tables.h"

namespace packing {

using namespace engine;
using namespace client;

namespace {

// Returns the tile grid of a map. Returns nothing if the map has no ground of its own.
std::optional<ASNodeInfoList> GridOf(const sceneconfig& map, const std::vector<BundleSource>& bundles,
                                     const BundleSource& config) {
    const auto data =
        std::ranges::find(bundles, fmt::format("scenemap/{}/scene_data.ab", map.scenedataname), &BundleSource::name);
    if (data == bundles.end()) return {};
    const auto placed = std::ranges::find_if(data->assets, IsSceneData);
    if (placed == data->assets.end()) return {};
    const std::string name = fmt::format("scenegrids.{}_tile", ToLower(ReadSceneData(*placed).sceneName));
    const auto file = std::ranges::find(config.assets, name, &PackedAsset::name);
    if (file == config.assets.end()) return {};
    ASNodeInfoList grid;
    grid.Read(file->bytes, name);
    return grid;
}

bool CanWalkNear(const ASNodeInfoList& grid, int x, int z) {
    constexpr float near = 3;  // metres from which players step on a teleport, and up to which the client frees them
    const auto isNear = [&](int cell, int place) {
        return std::abs(float(cell) * grid.unitLength - float(place)) <= near;
    };
    return std::ranges::any_of(grid.nodeArray,
                               [&](const ASNodeInfo& cell) { return isNear(cell.x, x) && isNear(cell.z, z); });
}

}  // namespace

void CheckTeleports(const std::vector<BundleSource>& bundles) {
    const auto config = std::ranges::find(bundles, "config.ab", &BundleSource::name);
    if (config == bundles.end()) return;
    constexpr int startsByItself = 2;  // the `posType` of teleports that start when a player steps on them
    const Tables tables(*config);
    tables.ForEach<sceneconfig>([&](const std::string&, const sceneconfig& map) {
        const std::optional<ASNodeInfoList> grid = GridOf(map, bundles, *config);
        if (!grid) return;
        tables.ForEach<teleportconfig>([&](const std::string& table, const teleportconfig& row) {
            if (row.fromSceneid == map.id && row.posType == startsByItself && !CanWalkNear(*grid, row.posx, row.posy))
                LogWarning("{}: the row {} begins at {}, {} on the map {}, where nobody can walk", table, row.id,
                           row.posx, row.posy, map.id);
            // Without a place, the server decides where players arrive.
            const bool hasEnd = row.toPosx != 0 || row.toPosy != 0;
            if (row.toSceneid == map.id && hasEnd && !CanWalkNear(*grid, row.toPosx, row.toPosy))
                LogWarning("{}: the row {} leads to {}, {} on the map {}, where nobody can walk", table, row.id,
                           row.toPosx, row.toPosy, map.id);
        });
    });
}

}  // namespace packing
