#include "client/effects/play/OnTheGround.h"

#include "client/effects/play/EffectSystemLocator.h"

namespace client {
namespace {

// Metres. A larger difference in height isn't a slope but a wall, a chasm or the water below a bridge.
constexpr float isNoSlope = 2.5f;

Strong<Mesh> CopyOf(const Mesh& flat) {
    Strong<Mesh> copy = MakeAsset<Mesh>();
    copy->SetPositions(flat.positions());
    copy->SetNormals(flat.normals());
    copy->SetColors(flat.colors());
    for (int set = 0; set < Mesh::uvSets; ++set) copy->SetUvs(set, flat.uvs(set));
    copy->SetIndices(flat.indices(), flat.subMeshes());
    return copy;
}

}  // namespace

void OnTheGround::Take(const SceneObject& flat) {
    for (MeshRenderer* each : flat.GetComponentsInChildren<MeshRenderer>()) {
        if (!each->mesh()) continue;
        laid_.push_back({each, Strong<Mesh>(each->mesh()), CopyOf(*each->mesh())});
        each->SetMesh(laid_.back().mesh.get());
    }
}

void OnTheGround::Lay(const SceneObject& flat, float above) {
    if (laid_.empty()) Take(flat);
    const float level = flat.transform().position().y - above;
    for (Laid& each : laid_) {
        if (!each.renderer) continue;
        const Transform& its = each.renderer->transform();
        const Matrix4 place = its.localToWorld();
        // Skips meshes that haven't moved, and those whose scale is still 0, since their matrix has no inverse.
        if (each.place == place || place.inverse().m[15] == 0) continue;
        each.place = place;
        std::vector<Vec3> corners = each.flat->positions();
        for (Vec3& corner : corners) {
            Vec3 there = its.TransformPoint(corner);
            float ground;
            if (!EffectSystemLocator::world->DetectGround(there.x, there.z, ground)) continue;
            if (std::fabs(ground - level) > isNoSlope) continue;
            there.y += ground - level;
            corner = its.InverseTransformPoint(there);
        }
        each.mesh->SetPositions(std::move(corners));
    }
}

void OnTheGround::GiveBack() {
    for (const Laid& each : std::exchange(laid_, {}))
        if (each.renderer) each.renderer->SetMesh(each.flat.get());
}

}  // namespace client
