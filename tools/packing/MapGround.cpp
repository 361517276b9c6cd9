#include "tools/packing/MapGround.h"

#include <semaphore>

#include "client/frame/config/SceneDefault.h"
#include "engine/content/Bundle.h"
#include "engine/content/Template.h"
#include "engine/content/TreeReader.h"
#include "engine/core/Log.h"
#include "engine/core/Naming.h"
#include "engine/core/World.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/text/Text.h"
#include "tools/packing/AllCores.h"
#include "tools/packing/BundleArchive.h"
#include "tools/packing/MapParts.h"
#include "tools/packing/TileGrid.h"
#include "tools/packing/check/CheckContent.h"

namespace packing {

using namespace engine;

namespace {

// Opens the bundles that a map needs, with the templates and meshes that its colliders may refer to.
class OpenBundles {
public:
    OpenBundles(const std::vector<BundleSource>& sources, const std::vector<MapPart>& parts) {
        for (const MapPart& part : parts) Open(sources, part.bundle);
    }
    ~OpenBundles() {
        for (const Ref<Bundle>& bundle : open_)
            if (bundle) bundle->Unload(UnloadAssets::Yes);
    }

private:
    void Open(const std::vector<BundleSource>& sources, const std::string& name) {
        if (!seen_.insert(name).second) return;
        auto source =
            std::find_if(sources.begin(), sources.end(), [&](const BundleSource& each) { return each.name == name; });
        if (source == sources.end()) return;  // a missing bundle is reported when the manifest is made
        BundleSource part{.name = name};
        for (const PackedAsset& asset : source->assets)
            if (asset.kind == "template" || asset.kind == "mesh") part.assets.push_back(asset);
        open_.emplace_back(Bundle::Open(BundleArchive(part).Write(0), name));
        for (const std::string& need : source->Needs()) Open(sources, need);
    }

    std::set<std::string> seen_;
    std::vector<Ref<Bundle>> open_;
};

bool IsOn(const Collider& collider) {
    if (collider.isTrigger || !collider.enabled()) return false;
    for (const Transform* at = &collider.transform(); at; at = at->parent())
        if (!at->sceneObject().activeSelf()) return false;
    return !collider.GetComponent<NavMeshObstacle>();  // obstacles are added and removed at run time
}

// Gathers the triangles of colliders.
class GroundMaker {
public:
    NavMeshSource ground;

    void Add(const Collider& collider) {
        if (!IsOn(collider)) return;
        isGround_ = collider.sceneObject().layer() == groundLayer_;
        if (auto* mesh = dynamic_cast<const MeshCollider*>(&collider)) {
            if (isGround_ && mesh->mesh) AddTriangles(collider, mesh->mesh->positions(), mesh->mesh->indices());
        } else if (auto* box = dynamic_cast<const BoxCollider*>(&collider)) {
            AddSolid(collider, Mesh::cube(), [&](const Vec3& at) { return box->center + at * box->size; });
        } else if (auto* sphere = dynamic_cast<const SphereCollider*>(&collider)) {
            AddSolid(collider, Mesh::sphere(),
                     [&](const Vec3& at) { return sphere->center + at * (2 * sphere->radius); });
        } else if (auto* capsule = dynamic_cast<const CapsuleCollider*>(&collider)) {
            AddSolid(collider, Mesh::capsule(), [&](const Vec3& at) { return CornerOf(*capsule, at); });
        }
    }

private:
    // Returns a corner of the capsule. The shared capsule mesh is 2 high and 1 wide, so its ends are moved and scaled.
    static Vec3 CornerOf(const CapsuleCollider& capsule, const Vec3& at) {
        const float end = at.y > 0 ? 1 : -1, straight = std::max(0.0f, capsule.height / 2 - capsule.radius);
        Vec3 corner = Vec3{at.x, at.y - end / 2, at.z} * (2 * capsule.radius) + Vec3{0, end * straight, 0};
        if (capsule.direction == 0) corner = {corner.y, -corner.x, corner.z};
        if (capsule.direction == 2) corner = {corner.x, -corner.z, corner.y};
        return capsule.center + corner;
    }
    void AddSolid(const Collider& collider, const Mesh& shape, const std::function<Vec3(const Vec3&)>& corner) {
        std::vector<Vec3> positions;
        for (const Vec3& position : shape.positions()) positions.push_back(corner(position));
        ground.solids.push_back({int(ground.triangles.size()), int(shape.indices().size())});
        AddTriangles(collider, positions, shape.indices());
    }
    void AddTriangles(const Collider& collider, const std::vector<Vec3>& positions, const std::vector<int>& triangles) {
        const int first = int(ground.positions.size());
        const Matrix4& place = collider.transform().localToWorld();
        for (const Vec3& position : positions) ground.positions.push_back(place.Point(position));
        for (int index : triangles) ground.triangles.push_back(first + index);
        if (place.determinant() < 0)  // mirroring makes triangles face the other way
            for (size_t i = ground.triangles.size() - triangles.size(); i + 2 < ground.triangles.size(); i += 3)
                std::swap(ground.triangles[i + 1], ground.triangles[i + 2]);
        ground.areas.resize(ground.triangles.size() / 3, isGround_ ? 0 : NavMeshSource::blocked);
    }

    const int groundLayer_ = Layers::Number("NavMeshLayer");
    bool isGround_ = false;
};

NavMeshSource ReadGround(const std::string& map, const std::vector<MapPart>& parts) {
    const TreeReader::Only shapes({&TypeOf<Collider>(), &TypeOf<NavMeshObstacle>()});
    GroundMaker maker;
    for (const MapPart& part : parts) {
        AssetFile file{.name = map, .kind = "template", .bundle = Bundle::Find(part.bundle)};
        const std::string text = fmt::format(R"({{"children": {}}})", part.objects);
        JsonReader in(text, map);
        Strong<Template> all = Template::Read(in, file);
        for (const Collider* collider : all->root().GetComponentsInChildren<Collider>(true)) maker.Add(*collider);
    }
    return std::move(maker.ground);
}

// Returns whether there is a solid that is wider and deeper than it is high. Scenes such as the character selection
// have no floor, only colliders that can be clicked.
bool HasFloor(const NavMeshSource& ground) {
    return std::ranges::any_of(ground.solids, [&](const NavMeshSource::Solid& solid) {
        Bounds bounds{ground.positions[size_t(ground.triangles[size_t(solid.firstIndex)])], {}};
        for (int i = solid.firstIndex; i < solid.firstIndex + solid.indexCount; ++i)
            bounds.Encapsulate(ground.positions[size_t(ground.triangles[size_t(i)])]);
        return std::min(bounds.extents.x, bounds.extents.z) > bounds.extents.y;
    });
}

void AddSurface(PackedAsset& scene) {
    std::string text(AsText(scene.bytes));
    std::string_view objects = MapParts::ObjectsOf(scene);
    const size_t end = size_t(objects.data() + objects.size() - 1 - AsText(scene.bytes).data());
    text.insert(end, fmt::format(R"(, {{"name": "Walkable", "components": {{"NavMeshSurface": {{"mesh": "{}"}}}}}})",
                                 scene.name));
    scene.bytes = ToBytes(text);
}

// A map, and what is created for it.
struct Map {
    BundleSource& bundle;
    PackedAsset& scene;
    NavMeshSource ground;
    PackedAsset mesh = {}, grid = {};
    std::vector<Vec2> waysBelow = {};  // places where people can walk below other ground

    std::string place() const { return PlaceOf(bundle, scene); }
    void Build();
};

// Throws if parts of the ground would have no navigation mesh in the client.
void CheckSize(const NavMeshData& data) {
    if (data.layers.size() <= NavMeshData::maxLayers) return;
    const double tile = double(data.settings.cellSize) * NavMeshData::tileCells,
                 side = std::sqrt(NavMeshData::maxLayers);
    throw FormatError(
        fmt::format("the map is too large: people can only walk on {:.0f} x {:.0f} m, or on less if there "
                    "are several floors",
                    tile * side, tile * side));
}

// Lets three wide maps be built at once: each needs 200 MB of memory per square kilometre.
class WideMaps {
public:
    void lock() { places_.acquire(); }
    void unlock() { places_.release(); }
    static constexpr int64_t area = 1'000'000;  // in square metres

private:
    std::counting_semaphore<> places_{3};
};

void Map::Build() {
    static WideMaps wide;
    std::unique_lock turn(wide, std::defer_lock);
    if (CountTileGridCells(ground) > WideMaps::area) turn.lock();
    const NavMeshData data = NavMeshData::Build(ground);
    CheckSize(data);
    const std::string gridName = fmt::format("{}_tile", ToLower(scene.name));
    mesh = {scene.name, "navmesh", scene.name + ".navmesh", data.Write(), {}};
    grid = {"scenegrids." + gridName,
            "text",
            fmt::format("scenegrids/{}.bytes", gridName),
            WriteTileGrid(ground, data, waysBelow),
            {}};
    ground = {};
}

void Prepare() {
    Physics::Install(World::current());
    client::SceneDefault::DeclareNames();
}

// Finds the maps that have ground to walk on. Warns about maps that have only a floor.
std::vector<Map> ReadMaps(std::vector<BundleSource>& bundles) {
    std::optional<World> own;
    const MapParts partsOf(bundles);
    std::vector<Map> maps;
    for (BundleSource& bundle : bundles)
        for (PackedAsset& scene : bundle.assets) {
            if (scene.kind != "scene" || MapParts::ObjectsOf(scene).empty()) continue;
            if (partsOf.IsPartOfAnother(bundle, scene)) continue;
            if (!World::exists()) own.emplace();
            Prepare();
            const std::vector<MapPart> parts = partsOf.Of(bundle, scene);
            const OpenBundles open(bundles, parts);
            Map map{bundle, scene, ReadGround(scene.place, parts)};
            if (std::ranges::count(map.ground.areas, 0) > 0)
                maps.push_back(std::move(map));
            else if (AsText(scene.bytes).find("\"MapResInfo\"") != std::string_view::npos && HasFloor(map.ground) &&
                     AsText(scene.bytes).find("\"NavMeshSurface\"") == std::string_view::npos)
                LogWarning("{}: nobody can walk on this map, since it has no collider on the layer \"NavMeshLayer\"",
                           map.place());
        }
    return maps;
}

// Warns about ways below other ground. The client knows only one height for each place.
void TellWaysBelow(const Map& map) {
    std::string places;
    for (const Vec2& at : map.waysBelow)
        places += fmt::format("{}{:.0f}, {:.0f}", places.empty() ? "" : " and ", at.x, at.y);
    if (!places.empty())
        LogWarning("{}: whoever walks below the ground at {} jumps onto it; close the way below with a collider",
                   map.place(), places);
}

// The client finds a map's grid by the name of its scene, without the bundle.
void RefuseDoubles(const std::vector<Map>& maps) {
    std::map<std::string, const Map*> known;
    for (const Map& map : maps)
        if (const auto [other, isNew] = known.emplace(ToLower(map.scene.name), &map); !isNew)
            throw DuplicateKey(fmt::format("{} and {} have the same name, but the names of maps must be unique",
                                           other->second->place(), map.place()));
}

}  // namespace

void AddMapGrounds(std::vector<BundleSource>& bundles) {
    std::vector<Map> maps = ReadMaps(bundles);
    RefuseDoubles(maps);
    OnAllCores(maps.size(), [&](size_t i) { TellPlace(maps[i].place(), [&] { maps[i].Build(); }); });
    std::vector<PackedAsset> grids;
    for (Map& map : maps) {
        TellWaysBelow(map);
        AddSurface(map.scene);
        grids.push_back(std::move(map.grid));
    }
    for (Map& map : maps) map.bundle.assets.push_back(std::move(map.mesh));  // after this, `scene` may be elsewhere
    if (grids.empty()) return;
    auto data =
        std::find_if(bundles.begin(), bundles.end(), [](const BundleSource& each) { return each.name == "config.ab"; });
    if (data == bundles.end()) data = bundles.insert(bundles.begin(), BundleSource{.name = "config.ab"});
    std::move(grids.begin(), grids.end(), std::back_inserter(data->assets));
}

}  // namespace packing
