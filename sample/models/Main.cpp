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
    for (const Ref<Transform>& bone : figure.body->bones()) clip.bones.push_back({PathOf(*bone, figure.object->transform()), {}, {}, {}});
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

void WriteFigure(const fs::path& folder) {
    Figure figure = Figure::Make({});
    MeshData mesh = DataOf(Figure::mesh());
    for (const Ref<Transform>& bone : figure.body->bones()) mesh.boneNames.push_back(bone->name());
    WriteAtomically(folder / "Figure.mesh", mesh.Write());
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
        for (auto& [name, mesh] : VillageMeshes()) WriteAtomically(target / "map/village.ab" / (name + ".mesh"), mesh.Write());
        WriteFigure(target / "actor/figure.ab");
        return 0;
    } catch (const std::exception& e) {
        fmt::print(stderr, "The models can't be written: {}\n", e.what());
        return 1;
    }
}
