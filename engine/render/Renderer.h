// What makes an object visible: a shape, and a material for each of its parts.
//
//     MeshRenderer& stone = object.AddComponent<MeshRenderer>();
//     stone.SetMesh(&Mesh::cube());
//     stone.SetSharedMaterial(gray.get());
//     stone.material().SetColor("_Color", Color::red);   // gets a copy of its own; other stones stay gray
//
// Values for this renderer alone, without a copy of the material:
//
//     static PropertyBlock block;             // one serves everybody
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
    // Lists are copied both ways: changing a copy shows nothing until it is set again.
    Materials sharedMaterials() const { return materials_; }
    void SetSharedMaterials(Materials materials);
    Material* sharedMaterial() const { return materials_.empty() ? nullptr : materials_[0].get(); }
    void SetSharedMaterial(Material* material);  // the first; the others stay
    // Its own copies, made at the first call. Setting shared ones takes them off again.
    Materials materials();
    Material& material();

    int sortingLayerId() const { return sortingLayer_; }
    std::string sortingLayerName() const;
    int sortingOrder() const { return sortingOrder_; }
    void SetSortingLayerId(int id);
    void SetSortingLayerName(std::string_view name);
    void SetSortingOrder(int order);

    void GetPropertyBlock(PropertyBlock& block) const;  // replaces what `block` held
    void SetPropertyBlock(const PropertyBlock* block);  // copied; none removes it
    bool hasPropertyBlock() const { return overrides_ != nullptr; }

    // Its place in Lightmaps, -1 for none, and which part of that picture is its own: size, then lower left corner.
    int lightmapIndex() const { return lightmapIndex_; }
    const Vec4& lightmapScaleOffset() const { return lightmapScaleOffset_; }
    void SetLightmap(int index, const Vec4& scaleOffset);

    ShadowCastingMode shadowCastingMode = ShadowCastingMode::On;
    bool receiveShadows = true;

    virtual Bounds bounds();  // in the world
    // Some camera drew it in this frame or the last.
    bool isVisible() const;

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(Renderer, (Component), (shadowCastingMode, receiveShadows), (),
                         (materials_, sortingLayer_, sortingOrder_, lightmapIndex_, lightmapScaleOffset_))

protected:
    // What it draws, for kinds that don't say otherwise below.
    virtual Mesh* drawnMesh() { return nullptr; }
    // The box around it in its own space, and where that space lies.
    virtual Bounds localBounds();
    virtual Transform& boundsTransform() { return drawnTransform(); }
    // Where its mesh lies.
    virtual Transform& drawnTransform() { return transform(); }
    // The first sub-mesh that is drawn, and how many.
    virtual std::pair<int, int> drawnParts();
    virtual bool joinsNeighbours() const { return false; }
    // Called before each camera that sees it draws, when `preparesItself_` is set: skins, ribbons and clouds of
    // particles that turn to the camera.
    virtual void Prepare(const Camera& camera) {}
    // Something that it draws or how it sorts has changed.
    void Changed();

    bool preparesItself_ = false;
    bool builtInWorld_ = false;  // its corners are places in the world
    bool sortsByPivot_ = false;  // not by the middle of its bounds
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
    // The RenderScene's notes: the row, and whose moves it follows.
    int row_ = -1, drawnFrame_ = -2;
    uint32_t meshVersion_ = 0;
    size_t followed_ = 0;
    Renderer* nextFollower_ = nullptr;
};

// A renderer's place in a common mesh; see StaticBatching.h.
struct StaticPiece {
    Strong<Mesh> mesh;
    int firstSubMesh = 0, subMeshCount = 0;
    Ref<Transform> root;
    Bounds bounds;  // in the root's space
};

class MeshRenderer : public Renderer {
public:
    Mesh* mesh() const { return mesh_.get(); }
    void SetMesh(Mesh* mesh);  // takes it out of a static batch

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
