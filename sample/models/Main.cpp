// Writes the models that are built by rule into a folder of content sources: models TARGET
#include "engine/Engine.h"
#include "engine/animation/AnimationClip.h"
#include "engine/json/Records.h"
#include "sample/models/Models.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

MeshData DataOf(const Mesh& mesh) {
    MeshData data;
    data.positions = mesh.positions();
    data.normals = mesh.normals();
    data.colors = mesh.colors();
    data.uvs[0] = mesh.uvs(0);
    data.boneWeights = mesh.boneWeights();
    data.boneIndices = mesh.boneIndices();
    data.bindPoses = mesh.bindPoses();
    data.indices = mesh.indices();
    for (const SubMesh& part : mesh.subMeshes()) data.parts.push_back({part.firstIndex, part.indexCount});
    data.bounds = mesh.bounds();
    return data;
}

std::string PathOf(const Transform& bone, const Transform& top) {
    return bone.parent() == &top ? bone.name() : PathOf(*bone.parent(), top) + "/" + bone.name();
}

// One round of a movement, as the keys that the animators play.
AnimationClip& Record(const Figure& figure, float length, const std::function<void(float)>& pose) {
    constexpr int steps = 24;
    static std::vector<Strong<AnimationClip>> kept;
    AnimationClip& clip = *kept.emplace_back(MakeAsset<AnimationClip>());
    clip.length = length;
    clip.loop = true;
    for (const Ref<Transform>& bone : figure.body->bones())
        clip.bones.push_back({PathOf(*bone, figure.object->transform()), {}, {}, {}});
    for (int step = 0; step <= steps; ++step) {
        float time = length * float(step) / steps;
        pose(time);
        for (size_t i = 0; i < clip.bones.size(); ++i) {
            const Transform& bone = *figure.body->bones()[i];
            if (i == 0) {
                clip.bones[i].position.times.push_back(time);
                clip.bones[i].position.values.push_back(bone.localPosition());
            }
            clip.bones[i].rotation.times.push_back(time);
            clip.bones[i].rotation.values.push_back(bone.localRotation());
        }
    }
    return clip;
}

void WriteClip(const fs::path& path, const AnimationClip& clip) {
    WriteAtomically(path, fmt::format("{{\"engine.AnimationClip\": {}}}", WriteJson(clip)));
}

// Everybody has the same figure, but not the same clothes.
struct Look {
    const char* name;
    Color tunic, trousers, hair;
};
constexpr std::array looks{
    Look{"Figure", Figure::tunic, Figure::trousers, Figure::hair},
    Look{"Smith", {0.55f, 0.33f, 0.22f, 1}, {0.25f, 0.25f, 0.28f, 1}, {0.14f, 0.12f, 0.12f, 1}},
    Look{"Gardener", {0.5f, 0.66f, 0.36f, 1}, {0.86f, 0.8f, 0.68f, 1}, {0.12f, 0.1f, 0.13f, 1}},
    Look{"Elder", {0.62f, 0.52f, 0.7f, 1}, {0.36f, 0.3f, 0.42f, 1}, {0.88f, 0.87f, 0.84f, 1}},
    Look{"Traveller", {0.78f, 0.36f, 0.3f, 1}, {0.3f, 0.33f, 0.42f, 1}, {0.78f, 0.55f, 0.25f, 1}}};

MeshData Dressed(MeshData mesh, const Look& look) {
    for (Color& color : mesh.colors) {
        if (color == Figure::tunic)
            color = look.tunic;
        else if (color == Figure::trousers)
            color = look.trousers;
        else if (color == Figure::hair)
            color = look.hair;
    }
    return mesh;
}

// A soft round spot under the feet.
MeshData Spot() {
    constexpr int sides = 20;
    MeshData spot;
    auto corner = [&](const Vec3& place, float dark) {
        spot.positions.push_back(place);
        spot.normals.push_back(Vec3::up);
        spot.colors.push_back({0.06f, 0.08f, 0.16f, dark});
        spot.uvs[0].push_back({});
    };
    corner({}, 0.5f);
    for (int ring = 1; ring <= 2; ++ring)
        for (int side = 0; side < sides; ++side)
            corner(HeadingDirection(360.0f * float(side) / sides) * (0.22f * float(ring)), ring == 1 ? 0.38f : 0);
    for (int side = 0; side < sides; ++side) {
        int a = 1 + side, b = 1 + (side + 1) % sides;
        spot.indices.insert(spot.indices.end(), {0, a, b, a, a + sides, b + sides, a, b + sides, b});
    }
    spot.parts = {{0, int(spot.indices.size())}};
    spot.bounds = Bounds::MinMax({-0.5f, 0, -0.5f}, {0.5f, 0, 0.5f});
    return spot;
}

void WriteFigure(const fs::path& folder) {
    Figure figure = Figure::Make({});
    MeshData mesh = DataOf(Figure::mesh());
    for (const Ref<Transform>& bone : figure.body->bones()) mesh.boneNames.push_back(bone->name());
    for (const Look& look : looks)
        WriteAtomically(folder / (std::string(look.name) + ".mesh"), Dressed(mesh, look).Write());
    WriteAtomically(folder / "Spot.mesh", Spot().Write());
    WriteClip(folder / "Walk.data.json", Record(figure, 2 * kPi / 6, [&](float time) { figure.Walk(time); }));
    auto stand = [&](float time) {
        float breath = std::sin(time * kPi);
        for (const Ref<Transform>& bone : figure.body->bones()) bone->SetLocalRotation(Quat::identity);
        figure.bone(Figure::Hips).SetLocalPosition({0, 0.78f + 0.006f * breath, 0});
        figure.bone(Figure::Chest).SetLocalEulerAngles({2 * breath, 0, 0});
        figure.bone(Figure::Head).SetLocalEulerAngles({-2 * breath, 8 * std::sin(time * kPi), 0});
        figure.bone(Figure::LeftArm).SetLocalEulerAngles({0, 0, -4 - 2 * breath});
        figure.bone(Figure::RightArm).SetLocalEulerAngles({0, 0, 4 + 2 * breath});
    };
    WriteClip(folder / "Stand.data.json", Record(figure, 2, stand));
}

}  // namespace
}  // namespace sample

int main(int count, char** words) {
    using namespace sample;
    if (count != 2) return fmt::print(stderr, "models TARGET\n"), 2;
    try {
        World world;
        auto device = Device::OffScreen(16, 16);
        InstallEngine(world, *device, AudioMixer::Output::Silence);
        const fs::path target = words[1];
        WriteMarkers(target);
        const fs::path village = target / "map/village.ab";
        for (auto& [name, mesh] : VillageMeshes(ReadTextFile(village / "Village.scene.json")))
            WriteAtomically(village / (name + ".mesh"), mesh.Write());
        const fs::path meadow = target / "map/meadow.ab/Meadow.scene.json";
        WriteAtomically(meadow, MeadowScene(ReadTextFile(meadow)));
        for (auto& [name, mesh] : MeadowMeshes(ReadTextFile(meadow)))
            WriteAtomically(target / (name + ".mesh"), mesh.Write());
        WriteAtomically(target / "map/meadow.ab/GrassClumps.bytes", MeadowGrass());
        const fs::path plants = target / "scenemap/2/scene_data.ab/scene_data.scenedata.json";
        WriteAtomically(plants, MeadowData(ReadTextFile(plants)));
        WriteFigure(target / "actor/figure.ab");
        for (auto& [name, sound] : VillageSounds())
            WriteAtomically(target / "sound/village.ab" / (name + ".wav"), sound);
        return 0;
    } catch (const std::exception& e) {
        fmt::print(stderr, "The models can't be written: {}\n", e.what());
        return 1;
    }
}
