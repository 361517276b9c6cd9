#include "engine/render/Renderer.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/core/Transform.h"
#include "engine/render/Lightmaps.h"
#include "engine/render/RenderScene.h"
#include "engine/render/SortingLayers.h"

namespace engine {

void Renderer::OnEnable() {
    RenderScene::current().Add(*this);
}
void Renderer::OnDisable() {
    RenderScene::current().Remove(*this);
}
void Renderer::Changed() {
    RenderScene::current().NoteChange(*this);
}

// ---- materials

void Renderer::SetSharedMaterials(Materials materials) {
    materials_ = std::move(materials);
    ownMaterials_ = false;
    if (overrideBindings_) overrideBindings_->Clear();
    Changed();
}

void Renderer::SetSharedMaterial(Material* material) {
    Materials materials = materials_;
    if (materials.empty()) materials.emplace_back();
    materials[0] = material;
    SetSharedMaterials(std::move(materials));
}

Materials Renderer::materials() {
    if (ownMaterials_) return materials_;
    Materials copies;
    for (const Strong<Material>& shared : materials_) {
        copies.push_back(shared ? shared->Copy() : nullptr);
        if (shared) copies.back()->SetName(shared->name() + " (Instance)");
    }
    SetSharedMaterials(std::move(copies));
    ownMaterials_ = true;
    return materials_;
}

Material& Renderer::material() {
    Materials own = materials();
    if (own.empty() || !own[0]) throw MissingObject(fmt::format("{} has no material", Describe()));
    return *own[0];
}

// ---- sorting

std::string Renderer::sortingLayerName() const {
    return SortingLayers::Name(sortingLayer_);
}
void Renderer::SetSortingLayerId(int id) {
    sortingLayer_ = id;
    Changed();
}
void Renderer::SetSortingLayerName(std::string_view name) {
    SetSortingLayerId(SortingLayers::Id(name));
}
void Renderer::SetSortingOrder(int order) {
    sortingOrder_ = order;
    Changed();
}

// ---- overrides and lightmaps

void Renderer::GetPropertyBlock(PropertyBlock& block) const {
    if (overrides_)
        block = *overrides_;
    else
        block.Clear();
}

void Renderer::SetPropertyBlock(const PropertyBlock* block) {
    const bool had = overrides_ != nullptr;
    if (!block || block->empty()) {
        overrides_.reset();
        overrideBindings_.reset();
    } else if (had) {
        *overrides_ = *block;
    } else {
        overrides_ = std::make_unique<PropertyBlock>(*block);
        overrideBindings_ = std::make_unique<Bindings>();
    }
    if (had != (overrides_ != nullptr)) Changed();
}

void Renderer::SetLightmap(int index, const Vec4& scaleOffset) {
    lightmapIndex_ = index;
    lightmapScaleOffset_ = scaleOffset;
    Changed();
}

// ---- bounds and draw batches

Bounds Renderer::localBounds() {
    Mesh* mesh = drawnMesh();
    return mesh ? mesh->bounds() : Bounds{};
}

Bounds Renderer::bounds() {
    return localBounds().Transformed(boundsTransform().localToWorld());
}

bool Renderer::isVisible() const {
    return drawnFrame_ >= Time::frameCount() - 1;
}

std::pair<int, int> Renderer::drawnParts() {
    Mesh* mesh = drawnMesh();
    return {0, mesh ? mesh->subMeshCount() : 0};
}

void Renderer::Rebuild() {
    Mesh* mesh = drawnMesh();
    meshVersion_ = mesh ? mesh->version() : 0;
    const auto [first, parts] = drawnParts();
    batches_.resize(parts > 0 ? materials_.size() : 0);
    for (size_t i = 0; i < batches_.size(); ++i) {
        DrawBatch& batch = batches_[i];
        batch.mesh = mesh;
        batch.material = materials_[i].get();
        batch.subMesh = first + std::min(int(i), parts - 1);  // surplus materials draw the last sub-mesh again
        batch.liesOnAnother = int(i) >= parts;
        batch.firstIndex = 0;
        batch.indexCount = -1;
        batch.sortingLayer = sortingLayer_;
        batch.sortingOrder = sortingOrder_;
        // At equal distance, newer renderers are drawn on top.
        batch.rank = uint32_t(instanceId() & 0x1FFFFFF) << 6 | std::min(uint32_t(i), 63u);
        batch.overrides = overrides_.get();
        batch.bindings = overrideBindings_.get();
        batch.object.lightmapScaleOffset = lightmapScaleOffset_;
        batch.lightmap = Lightmaps::Color(lightmapIndex_);
        batch.joins = joinsNeighbours();
        batch.bones = {};
        batch.ForgetOrder();
    }
}

void Renderer::Place() {
    RenderScene::current().SetBounds(*this, bounds());
    const Matrix4& matrix = builtInWorld_ ? Matrix4::identity : drawnTransform().localToWorld();
    for (DrawBatch& batch : batches_) batch.SetMatrix(matrix);
    PlaceLayer();
}

void Renderer::PlaceLayer() {
    for (DrawBatch& batch : batches_) {
        batch.object.layer.x = float(sceneObject().layer());
        batch.objectStamp = Constants::NextStamp();
    }
}

void MeshRenderer::SetMesh(Mesh* mesh) {
    mesh_ = mesh;
    piece_.reset();
    Changed();
}

void MeshRenderer::JoinStaticBatch(StaticPiece piece) {
    piece_ = std::make_unique<StaticPiece>(std::move(piece));
    Changed();
}

Transform& MeshRenderer::drawnTransform() {
    return piece_ && piece_->root ? *piece_->root : transform();
}
std::pair<int, int> MeshRenderer::drawnParts() {
    return piece_ ? std::pair(piece_->firstSubMesh, piece_->subMeshCount) : Renderer::drawnParts();
}

}  // namespace engine
