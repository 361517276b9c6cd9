// Makes an object visible: a mesh, and a material for each of its sub-meshes.
//
//     MeshRenderer& stone = object.AddComponent<MeshRenderer>();
//     stone.SetMesh(&Mesh::cube());
//     stone.SetSharedMaterial(gray.get());
//     stone.material().SetColor("_Color", Color::red);   // gets a copy of its own; other stones stay gray
//
// To set values for this renderer alone, without a copy of the material:
//
//     static PropertyBlock block;             // one block can be reused for all renderers
//     renderer.GetPropertyBlock(block);
//     block.SetFloat("_Flash", 1);
//     renderer.SetPropertyBlock(&block);
#pragma once

#include "engine/core/Component.h"
#include "engine/render/DrawList.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

using Materials = std::vector<Strong<Material>>;

enum class ShadowCastingMode { Off = 0, On = 1, TwoSided = 2, ShadowsOnly = 3 };
BOOST_DESCRIBE_ENUM(ShadowCastingMode, Off, On, TwoSided, ShadowsOnly)

class Renderer : public Component {
public:
    // The list is copied in both directions: changing the returned list has no effect until it is set again.
    Materials sharedMaterials() const { return materials_; }
    void SetSharedMaterials(Materials materials);
    Material* sharedMaterial() const { return materials_.empty() ? nullptr : materials_[0].get(); }
    void SetSharedMaterial(Material* material);  // replaces only the first material
    // Return this renderer's own copies of its materials, which are made at the first call. Setting shared materials
    // discards the copies.
    Materials materials();
    Material& material();

    int sortingLayerId() const { return sortingLayer_; }
    std::string sortingLayerName() const;
    int sortingOrder() const { return sortingOrder_; }
    void SetSortingLayerId(int id);
    void SetSortingLayerName(std::string_view name);
    void SetSortingOrder(int order);

    void GetPropertyBlock(PropertyBlock& block) const;  // copies the overrides into `block`, in place of its old values
    void SetPropertyBlock(const PropertyBlock* block);  // copies the block; null removes the overrides
    bool hasPropertyBlock() const { return overrides_ != nullptr; }

    // Index in Lightmaps, or -1, and the part of that texture that belongs to this renderer: its size, then its lower
    // left corner.
    int lightmapIndex() const { return lightmapIndex_; }
    const Vec4& lightmapScaleOffset() const { return lightmapScaleOffset_; }
    void SetLightmap(int index, const Vec4& scaleOffset);

    ShadowCastingMode shadowCastingMode = ShadowCastingMode::On;
    bool receiveShadows = true;

    virtual Bounds bounds();  // in world space
    // Returns whether any camera has drawn it in this frame or the last one.
    bool isVisible() const;

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(Renderer, (Component), (shadowCastingMode, receiveShadows), (),
                         (materials_, sortingLayer_, sortingOrder_, lightmapIndex_, lightmapScaleOffset_))

protected:
    // The mesh to draw. Null for renderers that fill `batches_` by themselves.
    virtual Mesh* drawnMesh() { return nullptr; }
    // The bounding box, and the transform in whose space it is given.
    virtual Bounds localBounds();
    virtual Transform& boundsTransform() { return drawnTransform(); }
    // The transform in whose space the vertices are given.
    virtual Transform& drawnTransform() { return transform(); }
    // The index of the first sub-mesh to draw, and their number.
    virtual std::pair<int, int> drawnParts();
    virtual bool joinsNeighbours() const { return false; }
    // Called whenever a camera that sees this renderer is about to draw, if `preparesItself_` is set. For skinned
    // meshes, and for ribbons and particles, which turn towards the camera.
    virtual void Prepare(const Camera& camera) {}
    // To be called when anything has changed that affects what is drawn or how it is sorted.
    void Changed();

    bool preparesItself_ = false;
    bool builtInWorld_ = false;  // its vertices are in world space
    bool sortsByPivot_ = false;  // sorted by the object's position, not by the centre of its bounds
    std::vector<DrawBatch> batches_;

private:
    friend class RenderScene;
    void Rebuild();
    void Place();
    void PlaceLayer();

    Materials materials_;
    bool ownMaterials_ = false, changed_ = false;
    int sortingLayer_ = 0, sortingOrder_ = 0, lightmapIndex_ = -1;
    Vec4 lightmapScaleOffset_{1, 1, 0, 0};
    std::unique_ptr<PropertyBlock> overrides_;
    std::unique_ptr<Bindings> overrideBindings_;
    // Maintained by RenderScene: the row, the last frame in which it was drawn, and the transform whose movement it
    // follows.
    int row_ = -1, drawnFrame_ = -2;
    uint32_t meshVersion_ = 0;
    size_t followed_ = 0;
    Renderer* nextFollower_ = nullptr;
};

// The part of a combined mesh that belongs to one renderer; see StaticBatching.h.
struct StaticPiece {
    Strong<Mesh> mesh;
    int firstSubMesh = 0, subMeshCount = 0;
    Ref<Transform> root;
    Bounds bounds;  // in the space of `root`
};

class MeshRenderer : public Renderer {
public:
    Mesh* mesh() const { return mesh_.get(); }
    void SetMesh(Mesh* mesh);  // also removes the renderer from its static batch

    void JoinStaticBatch(StaticPiece piece);
    bool isStaticPiece() const { return piece_ != nullptr; }

    BOOST_DESCRIBE_CLASS(MeshRenderer, (Renderer), (), (), (mesh_))

protected:
    Mesh* drawnMesh() override { return piece_ ? piece_->mesh.get() : mesh_.get(); }
    Bounds localBounds() override { return piece_ ? piece_->bounds : Renderer::localBounds(); }
    Transform& drawnTransform() override;
    std::pair<int, int> drawnParts() override;
    bool joinsNeighbours() const override { return isStaticPiece(); }

private:
    Strong<Mesh> mesh_;
    std::unique_ptr<StaticPiece> piece_;
};

}  // namespace engine
