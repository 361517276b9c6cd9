#include "client/debug/preview/MeshDebuggerProxyUI.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/VertexHelper.h"

namespace client {

void MeshDebuggerProxyUI::OnEnable() {
    if (!mesh) {
        mesh = MakeAsset<Mesh>();
        mesh->SetName(name() + " (Snapshot)");
    }
    MeshEffect::OnEnable();
}

void MeshDebuggerProxyUI::OnDestroy() {
    if (mesh) DestroyImmediate(*mesh);
}

void MeshDebuggerProxyUI::ModifyMesh(VertexHelper& drawn) {
    if (!mesh) return;
    std::vector<Color> colors;
    for (const Color32& each : drawn.colors()) {
        const auto part = [&](size_t i) { return float(each[i]) / 255; };
        colors.emplace_back(part(0), part(1), part(2), part(3));
    }
    std::vector<int> triangles(size_t(drawn.indexCount()));
    drawn.WriteIndices(triangles.data(), 0);
    mesh->SetTriangles({});
    mesh->SetPositions(drawn.positions());
    mesh->SetColors(std::move(colors));
    mesh->SetUvs(0, drawn.uvs());
    mesh->SetTriangles(std::move(triangles));
    if (callback) callback();
}

}  // namespace client
