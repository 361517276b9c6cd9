// Everything that one camera is about to draw, in drawing order: opaque objects, the sky, blended objects. Within each
// group, the order is decided by sorting layer, sorting order, canvases before renderers, render queue, and distance
// (opaque objects from near to far, blended ones from far to near).
//
// Renderers and canvases share this list, so that particles and models can appear between the graphics of a UI. A
// canvas adds its batches like this:
//
//     struct Hud : CanvasSource {
//         void Collect(const CanvasView& view, DrawList& list) override {
//             if (view.overlay()) for (DrawBatch& batch : batches_) list.AddCanvas(batch);   // in drawing order
//         }
//     };
//     CanvasSources::Add(&hud);
//
// The list stores pointers: batches must stay in place until the image is drawn.
#pragma once

#include "engine/device/Device.h"
#include "engine/math/Matrix4.h"
#include "engine/math/Shapes.h"

namespace engine {

class Bindings;
class Camera;
class Material;
class Mesh;
class PropertySheet;
class Texture;

// What a shader knows about the object that it draws: the uniform `_Object` in Prelude.glsl.cpp.
struct ObjectConstants {
    Matrix4 matrix;
    Vec4 lightmapScaleOffset{1, 1, 0, 0};
    Vec4 layer;
};

struct DrawBatch {
    Mesh* mesh = nullptr;
    Material* material = nullptr;  // null: drawn in bright magenta
    int subMesh = 0;
    int firstIndex = 0, indexCount = -1;  // draws only this range of the mesh's indices; -1: the whole sub-mesh
    // Whether this is a piece of a static batch, which can be merged with its neighbour into one draw call.
    bool joins = false;
    // Set for an additional material on a surface that is already drawn with another one. It is drawn after that one.
    bool liesOnAnother = false;
    ObjectConstants object;
    uint64_t objectStamp = 0;  // changes whenever `object` does; 0: always treated as changed
    bool mirrored = false;     // the matrix mirrors the object
    void SetMatrix(const Matrix4& matrix);

    int sortingLayer = 0, sortingOrder = 0;
    // Order among blended objects at equal distance, below 2^31; 0: after all others, in the order of adding.
    uint32_t rank = 0;

    const PropertySheet* overrides = nullptr;
    // caches the constants and textures that result from `overrides`; null: computed anew for each draw
    Bindings* bindings = nullptr;
    Constants bones;
    std::span<const Instance> instances;
    Texture* lightmap = nullptr;
    uint8_t stencilValue = 0;  // reference value of the stencil test below, with which canvases apply their masks
    DepthTest stencilTest = DepthTest::Always;
    StencilOp stencilPass = StencilOp::Keep;
    bool colorless = false;  // writes only to the stencil buffer

    // Sort keys, computed by the draw list; `orderKey` is 0 until then. Call ForgetOrder when the sorting, the material
    // or the material's queue has changed.
    uint64_t orderKey = 0;
    uint32_t materialOrder = 0;
    void ForgetOrder() { orderKey = 0; }
    enum Canvas : uint8_t { No, OnCamera, Overlay } canvas = No;
};

class DrawList {
public:
    static constexpr int skyQueue = 2500;  // objects up to this queue are opaque and drawn before the sky

    // Adds the batch of a renderer. `distance` may be any measure that grows with the distance from the camera to the
    // centre of the object.
    void Add(DrawBatch& batch, float distance) {
        if (!batch.orderKey) FindOrder(batch);
        // The bit patterns of positive floats have the same order as their values.
        const uint32_t far = std::bit_cast<uint32_t>(distance > 0 ? distance : 0.0f), count = uint32_t(entries_.size());
        // Opaque objects are sorted into distance bands, and by material within a band, to save changes of material.
        const uint32_t rank = batch.rank ? batch.rank : 1u << 31 | count;
        const uint64_t solid = batch.liesOnAnother
                                   ? 1ull << 63 | count
                                   : uint64_t(far >> 21) << 52 | uint64_t(batch.materialOrder) << 32 | count;
        entries_.push_back({batch.orderKey, batch.orderKey >> 63 ? uint64_t(~far) << 32 | rank : solid, &batch});
    }
    // Adds a batch of a canvas. These are drawn in the order in which they are added.
    void AddCanvas(DrawBatch& batch);
    void Clear();
    void Sort();

    struct Entry {
        uint64_t key, detail;
        const DrawBatch* batch;
    };
    const std::vector<Entry>& entries() const { return entries_; }
    static bool IsBeforeSky(const Entry& entry) { return !(entry.key >> 63); }

private:
    static void FindOrder(DrawBatch& batch);
    std::vector<Entry> entries_;
};

// The view for which canvases are asked to add their batches.
class CanvasView {
public:
    CanvasView(const Camera* camera, int width, int height) : camera_(camera), width_(width), height_(height) {}
    // The camera that shows the canvases. Null for overlays, which cover the whole screen; their coordinates are pixels
    // from the lower left corner.
    const Camera* camera() const { return camera_; }
    bool overlay() const { return !camera_; }
    int width() const { return width_; }
    int height() const { return height_; }

private:
    const Camera* camera_;
    int width_, height_;
};

class CanvasSource {
public:
    virtual void Collect(const CanvasView& view, DrawList& list) = 0;

protected:
    ~CanvasSource();
};

class CanvasSources {
public:
    static void Add(CanvasSource* source);
    static void Remove(CanvasSource* source);
    static void Collect(const CanvasView& view, DrawList& list);
};

}  // namespace engine
