// Decides what a renderer leaves out for a camera: detail of objects that look small, and blocks of large meshes that
// are out of view.
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshDetail.h"
#include "engine/render/Quality.h"
#include "engine/render/Render.h"
#include "engine/render/RenderScene.h"

namespace engine {
namespace {

// Returns the height of an object of this size in the camera's image, as a share of the screen's height. An object that
// surrounds the camera fills the image, wherever its centre is.
float ShareOfScreen(const Camera& camera, const Bounds& box) {
    const float size = 2 * std::max({box.extents.x, box.extents.y, box.extents.z});
    const float away =
        camera.orthographic ? 1 : std::max(camera.nearPlane, Distance(camera.transform().position(), box.center));
    const float share = size / away * camera.projection()(1, 1) / 2;
    return std::min(share, 1.0f) * float(camera.pixelHeight()) / float(Render::screenHeight());
}

Mesh& Fitting(Mesh& mesh, const MeshDetail& detail, const Camera& camera, const Bounds& box) {
    if (detail.simpler.empty()) return mesh;
    const float share = ShareOfScreen(camera, box) * Quality::current().lodBias;
    Mesh* fitting = &mesh;
    for (const MeshDetail::Simpler& each : detail.simpler)
        if (share < each.below) fitting = each.mesh.get();
    return *fitting;
}

// Creates one batch for each run of visible blocks. Small gaps are drawn, too, since that costs less than another draw
// call.
void ChooseBlocks(std::vector<DrawBatch>& batches, const std::vector<Bounds>& blocks, std::span<const Frustum> views) {
    constexpr int smallGap = 2, step = MeshDetail::blockSize * 3;
    const int indices = int(batches[0].mesh->indices().size());
    size_t runs = 0;
    int end = 0;  // index after the last block of the latest run
    for (int i = 0; i < std::ssize(blocks); ++i) {
        auto isInside = [&](const Frustum& view) { return view.Intersects(blocks[size_t(i)]); };
        if (!std::all_of(views.begin(), views.end(), isInside)) continue;
        if (runs == 0 || i > end + smallGap) {
            if (++runs > batches.size()) batches.push_back(DrawBatch(batches[0]));
            batches[runs - 1].firstIndex = i * step;
        }
        end = i + 1;
        batches[runs - 1].indexCount = std::min(end * step, indices) - batches[runs - 1].firstIndex;
    }
    if (runs == 0) batches[0].firstIndex = batches[0].indexCount = 0;
    batches.resize(std::max<size_t>(runs, 1));
}

}  // namespace

bool RenderScene::IsLeftOutInPart(Renderer& renderer) {
    constexpr size_t large = 8 * MeshDetail::blockSize * 3;
    const Mesh* mesh = renderer.drawnMesh();
    if (!mesh || renderer.batches_.size() != 1) return false;
    if (dynamic_cast<SkinnedMeshRenderer*>(&renderer)) return MeshDetail::Of(*mesh);
    if (mesh->indices().size() >= large && !MeshDetail::Of(*mesh))
        MeshDetail::SetBlocks(*mesh, MeshDetail::BlocksOf(*mesh));
    return mesh->indices().size() >= large || MeshDetail::Of(*mesh);
}

void RenderScene::LeaveOut(Renderer& renderer, const Row& row, const Camera& camera, bool isInView) const {
    Mesh* mesh = renderer.drawnMesh();
    if (!mesh) return renderer.batches_.clear();
    renderer.batches_.resize(1);
    DrawBatch& batch = renderer.batches_[0];
    batch.firstIndex = 0;
    batch.indexCount = -1;
    batch.mesh = mesh;  // replaces the simplified mesh of the last frame, which may have been destroyed
    const MeshDetail* detail = MeshDetail::Of(*mesh);
    if (!detail) return;
    batch.mesh = &Fitting(*mesh, *detail, camera, row.bounds);
    detail = MeshDetail::Of(*batch.mesh);
    // bones can move vertices out of the bounding boxes of the mesh's blocks
    const bool isBody = !batch.bones.values.empty();
    if (!isInView || !detail || detail->blocks.empty() || isBody || batch.mesh->hasChanged()) return;
    std::vector<Frustum> views{Frustum(camera.projection() * camera.view() * batch.object.matrix)};
    if (window_ && batch.material == windowed_) views.emplace_back(*window_ * batch.object.matrix);
    ChooseBlocks(renderer.batches_, detail->blocks, views);
}

}  // namespace engine
