// Authors place grass like other objects, but a map has too much of it for that. So the objects below the grass roots
// are replaced by a list of plants in clumps: the text that the map's grass profile names as "boundingSphereData".
#include "client/render/grass/GrassTrunkData.h"
#include "tools/packing/fields/ComputedFields.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

// Returns the kind of plant for each mesh: its index in the profile's settings. A kind has a mesh for each level of
// detail.
std::map<const PackedAsset*, uint8_t> KindsOf(const ContentIndex& index, const ContentIndex::Found& profile,
                                              const json::object& settings) {
    std::map<const PackedAsset*, uint8_t> kinds;
    const json::value* list = settings.if_contains("vegetationLODSettings");
    if (!list || !list->is_array()) return kinds;
    for (size_t kind = 0; kind < std::min<size_t>(list->get_array().size(), 256); ++kind)
        for (const json::value& level : list->get_array()[kind].at("lodSettings").as_array())
            if (const json::value* mesh = level.as_object().if_contains("instanceMesh"); mesh && mesh->is_string())
                if (auto found = index.Find(*profile.bundle, mesh->get_string(), "mesh"))
                    kinds.emplace(found.asset, uint8_t(kind));
    return kinds;
}

// Groups the plants by squares of the ground.
class Clumps {
public:
    explicit Clumps(float side) : side_(side) {}

    void Add(const Matrix4& place, const Bounds& bounds, uint8_t kind) {
        const Vec2 square = place.position().xz() / side_;
        client::BoundingSphereData& clump = clumps_[{int(std::floor(square.y)), int(std::floor(square.x))}];
        if (clump.children.empty()) clump.bounds = bounds;
        clump.bounds.Encapsulate(bounds);
        clump.children.push_back({place.position(), place.scale(), place.rotation(), kind});
    }
    Bytes Write() {
        std::vector<client::BoundingSphereData> list;
        for (auto& [square, clump] : clumps_) list.push_back(std::move(clump));
        return client::GrassTrunkData::Write(list);
    }

private:
    float side_;
    std::map<std::pair<int, int>, client::BoundingSphereData> clumps_;
};

}  // namespace

void ComputeGrass(SourceTree& tree, SourceObject& object, SourceComponent& component) {
    const std::vector<SourceObject*> roots = tree.ResolveList(object, component, "m_GrassRoots");
    const ContentIndex::Found profile = tree.FindAsset(component, "profile", "data");
    if (roots.empty() || !profile) return;
    const json::object& settings = tree.index().Document(*profile.asset).as_object().begin()->value().as_object();
    const json::value* name = settings.if_contains("boundingSphereData");
    if (!name || !name->is_string() || profile.bundle != &tree.bundle())
        throw FormatError(
            fmt::format("{}: the grass profile \"{}\" must be in the same bundle and name its \"boundingSphereData\"",
                        tree.name(), profile.asset->name));

    const std::map<const PackedAsset*, uint8_t> kinds = KindsOf(tree.index(), profile, settings);
    Clumps clumps(component.Get<float>("MaxVisibleSphereSize", 10));
    for (SourceObject* root : roots) {
        if (!root) continue;
        root->ForEach([&](SourceObject& plant) {
            SourceComponent* renderer = plant.active ? plant.Find("Renderer") : nullptr;
            if (!renderer) return plant.active;
            auto kind = kinds.find(tree.FindAsset(*renderer, "mesh", "mesh").asset);
            if (kind == kinds.end())
                throw FormatError(fmt::format("{}: the mesh of \"{}\" isn't in the grass profile \"{}\"", tree.name(),
                                              plant.name, profile.asset->name));
            clumps.Add(plant.world, tree.BoundsOf(plant, *renderer), kind->second);
            return true;
        });
        tree.Remove(*root);
    }
    component.Set("m_GrassRoots", json::array());
    std::string text(name->get_string());
    text.erase(0, text.starts_with('@'));
    tree.extraAssets.push_back({text, "text", text + ".bytes", clumps.Write(), {}});
}

}  // namespace packing
