// What one camera is about to draw, in the house's order: solid things, the sky, blended things; inside each by sorting
// layer, sorting order, canvases before renderers, queue, and distance (solid near to far, blended far to near).
//
// Renderers and canvases share this list, so particles and models can lie between graphics of the interface. A canvas
// takes part like this:
//
//     struct Hud : CanvasSource {
//         void Collect(const CanvasView& view, DrawList& list) override {
//             if (view.overlay()) for (DrawBatch& batch : batches_) list.AddCanvas(batch);   // in drawing order
//         }
//     };
//     CanvasSources::Add(&hud);
//
// The list keeps pointers: batches stay where they are until the picture is drawn.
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

// What a shader hears of the object that it draws.
struct ObjectConstants {
    Matrix4 matrix;
    Vec4 lightmapScaleOffset{1, 1, 0, 0};
    Vec4 layer;
};

struct DrawBatch {
    Mesh* mesh = nullptr;
    Material* material = nullptr;  // none: bright magenta
    int subMesh = 0;
    int firstIndex = 0, indexCount = -1;  // or a range of the mesh's indices; -1: that sub-mesh
    bool joins = false;                   // may be drawn in one call with its neighbour in the list and in the mesh
    bool liesOnAnother = false;           // a further material for the same surface: the later one is seen
    ObjectConstants object;
    uint64_t objectStamp = 0;  // another after each change; 0: always new
    bool mirrored = false;     // its matrix turns left into right
    void SetMatrix(const Matrix4& matrix);

    int sortingLayer = 0, sortingOrder = 0;
    uint32_t rank = 0;  // among blended things that are equally far, below 2^31; 0: as they come, after the others

    const PropertySheet* overrides = nullptr;
    Bindings* bindings = nullptr;  // who remembers what the overrides lead to
    Constants bones;
    std::span<const Instance> instances;
    Texture* lightmap = nullptr;
    uint8_t stencilValue = 0;  // with a test below: canvases cut what lies in a mask
    DepthTest stencilTest = DepthTest::Always;
    StencilOp stencilPass = StencilOp::Keep;
    bool colorless = false;  // writes only the stencil

    // The list's own. Call ForgetOrder when the sorting, the material or that one's queue changed.
    uint64_t orderKey = 0;
    uint32_t materialOrder = 0;
    void ForgetOrder() { orderKey = 0; }
    enum Canvas : uint8_t { No, OnCamera, Overlay } canvas = No;
};

class DrawList {
public:
    static constexpr int skyQueue = 2500;  // up to it things are solid

    // `distance`: anything that grows with the way from the camera to the middle of the thing.
    void Add(DrawBatch& batch, float distance) {
        if (!batch.orderKey) FindOrder(batch);
        // The bits of a positive float grow with it.
        const uint32_t far = std::bit_cast<uint32_t>(distance > 0 ? distance : 0.0f), count = uint32_t(entries_.size());
        // Solid things in bands of distance, so that equal materials come together.
        const uint32_t rank = batch.rank ? batch.rank : 1u << 31 | count;
        const uint64_t solid = batch.liesOnAnother
                                   ? 1ull << 63 | count
                                   : uint64_t(far >> 21) << 52 | uint64_t(batch.materialOrder) << 32 | count;
        entries_.push_back({batch.orderKey, batch.orderKey >> 63 ? uint64_t(~far) << 32 | rank : solid, &batch});
    }
    // One after the other, as the hierarchy wants them.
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

// For whom canvases are asked to draw.
class CanvasView {
public:
    CanvasView(const Camera* camera, int width, int height) : camera_(camera), width_(width), height_(height) {}
    // None: over everything, in pixels from the lower left.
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
