// The order in which the scenery of a map is drawn.
#include "client/render/terrain/R4OSystemUtils.h"
#include "engine/core/Log.h"
#include "engine/core/Transform.h"
#include "engine/render/Renderer.h"
#include "engine/text/Text.h"

namespace client {
namespace {

// The lower of the two is taken from the position and the centre of the bounds, not from their
// bottom edge: a position at 2 and a centre at 5 give 2.
float HeightOf(Renderer& renderer, R4OSystemUtils::SortMode mode) {
    const float place = renderer.transform().position().y;
    if (mode == R4OSystemUtils::SortMode::PositionY) return place;
    const float middle = renderer.bounds().center.y;
    return mode == R4OSystemUtils::SortMode::LowestY ? std::min(place, middle) : middle;
}

void SortByHeight(std::vector<Renderer*>& renderers, R4OSystemUtils::SortMode mode) {
    // Renderers at equal height keep their previous order, so the same input gives the same
    // sorting orders.
    std::stable_sort(renderers.begin(), renderers.end(),
                     [mode](Renderer* a, Renderer* b) { return HeightOf(*a, mode) > HeightOf(*b, mode); });
}

// The renderer must have a material, which SortTerrain ensures by removing the others first. A
// missing shader counts as an empty name, and upper and lower case make no difference.
bool IsTerrain(const Renderer& renderer) {
    const Material& material = *renderer.sharedMaterial();
    const std::string shader = material.shader() ? material.shader()->name() : "";
    return ToLower(material.name()).find("terrain") != std::string::npos ||
           ToLower(shader).find("terrain") != std::string::npos;
}

// Renderers that are drawn with instancing only share a key if they also have the same mesh and mirroring.
std::string KeyOf(const Renderer& renderer, const Material& material) {
    // An instanced material 12 on mesh 34 gives "12_34", or "12_34_odd" if an axis of the scale is
    // negative. Without instancing it is just "12".
    std::string key = std::to_string(material.instanceId());
    if (!material.instancing) return key;
    if (auto* mesh = dynamic_cast<const MeshRenderer*>(&renderer); mesh && mesh->mesh())
        key += "_" + std::to_string(mesh->mesh()->instanceId());
    const Vec3 scale = renderer.transform().lossyScale();
    return scale.x < 0 || scale.y < 0 || scale.z < 0 ? key + "_odd" : key;
}

}  // namespace

void R4OSystemUtils::SortTerrain(std::vector<Renderer*>& renderers) {
    std::erase_if(renderers, [](Renderer* each) { return !each->sharedMaterial(); });
    // Both groups keep their order here, so the rest stays as the caller sorted it. Only the
    // terrain is sorted again, by position.
    auto rest =
        std::stable_partition(renderers.begin(), renderers.end(), [](Renderer* each) { return IsTerrain(*each); });
    std::vector<Renderer*> ground(renderers.begin(), rest);
    SortByHeight(ground, SortMode::PositionY);
    std::copy(ground.begin(), ground.end(), renderers.begin());
}

int R4OSystemUtils::SetRendererSortingOrder(std::vector<Renderer*> renderers, SortMode sortMode, bool sortTerrain,
                                            int startIndex, const MaterialFound& onMaterialIDFound) {
    if (sortMode != SortMode::None) SortByHeight(renderers, sortMode);
    // Has to follow the sorting by height, which would otherwise mix the terrain with the rest
    // again.
    if (sortTerrain) SortTerrain(renderers);
    std::unordered_map<std::string, int> orders;
    std::unordered_set<std::string> solid;
    int cutout = 0, opaque = startIndex;
    for (Renderer* renderer : renderers) {
        const Material* material = renderer->sharedMaterial();
        // Such a renderer keeps the sorting order it had.
        if (!material) continue;
        const std::string key = KeyOf(*renderer, *material), kind = material->Tag("RenderType");
        if (onMaterialIDFound) onMaterialIDFound(material->instanceId(), renderer->sceneObject());
        if (kind == "Transparent") {
            // Transparent renderers use up no number, but they have been reported to the callback
            // above.
            renderer->SetSortingOrder(0);
            continue;
        }
        const bool isCutout = kind == "TransparentCutout";
        auto [order, isNew] = orders.try_emplace(key);
        // The first renderer with a key, and so the highest unless terrain goes first, fixes the
        // number for all later ones. From -3000, opaque keys get -29990, -29980 and so on; cutout
        // keys get 10, 20 and so on. Steps of ten leave room for lightmap indices from 0 to 9:
        // index 2 turns -29990 into -29988.
        if (isNew) order->second = (isCutout ? ++cutout : ++opaque) * 10;
        renderer->SetSortingOrder(order->second + renderer->lightmapIndex());
        // Collects keys, not materials: an instanced material on two different meshes counts twice
        // in the result.
        if (!isCutout) solid.insert(key);
    }
    LogWarning("renderOrders {}", solid.size());
    return int(solid.size());
}

}  // namespace client
