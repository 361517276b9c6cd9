// What a canvas draws: the meshes of its graphics, put together into as few calls as their order allows. The canvas's
// own.
//
// Graphics with the same look share a batch when nothing that lies between them in drawing order overlaps. Each has a
// fixed place in its batch, so one that changes writes only its own corners.
#pragma once

#include "engine/core/Transform.h"
#include "engine/render/Binding.h"
#include "engine/render/DrawList.h"
#include "engine/render/Mesh.h"

namespace engine {

class Canvas;
class Graphic;
class RectTransform;

class CanvasPicture {
public:
    void NoteStructure() { structureDirty_ = true; }
    bool structureDirty() const { return structureDirty_; }
    // Looks who is there and writes everything.
    void Build(Canvas& canvas);
    // After the graphic's mesh or place changed.
    void Refresh(Graphic& graphic, bool moved);
    void Forget(Graphic& graphic);
    void Follow(const Matrix4& toWorld);  // the canvas stands there now
    void Clear();
    // For a camera that sees these layers; a canvas is on its own object's.
    void Collect(bool overlay, int layers, int sortingLayer, int sortingOrder, DrawList& list);

    // In drawing order; none where one has gone since the last build.
    const std::vector<Graphic*>& graphics() const { return graphics_; }
    size_t batchCount() const { return batchCount_; }
    const Mesh& BatchMesh(size_t index) const { return *batches_[index]->mesh; }
    const DrawBatch& BatchDraw(size_t index) const { return batches_[index]->draw; }
    int64_t builds = 0, refreshes = 0;  // since it was made

private:
    // What its surroundings do to a graphic.
    struct State {
        float alpha = 1;
        int clip = -1;  // which of `clips_`
    };
    struct Batch {
        Strong<Mesh> mesh;
        Strong<Material> material;
        Strong<Texture> texture;
        int clip = -1;
        bool hasExtras = false;
        std::vector<Graphic*> members;
        Rect reach;
        PropertySheet look;
        Bindings bindings;
        DrawBatch draw;
    };
    // Some batches, then perhaps a canvas that draws itself.
    struct Part {
        size_t firstBatch = 0, endBatch = 0;
        Ref<Canvas> canvas;
    };

    void Walk(Transform& transform, State state, const Canvas& canvas);
    void Enter(Graphic& graphic, const State& state, Canvas& canvas);
    Batch& BatchFor(Graphic& graphic, int clip);
    void SetLook(Batch& batch, Material& material, Texture* texture);
    void EndPart(Canvas* next);
    void Allot(Batch& batch);
    Rect Write(Graphic& graphic);  // gives what it covers
    void WriteColors(Graphic& graphic, Color* to);
    void Measure(Graphic& graphic);
    Rect RectOf(const RectTransform& rect) const;

    std::vector<Graphic*> graphics_;
    std::vector<std::unique_ptr<Batch>> batches_;  // some are kept for later
    size_t batchCount_ = 0;
    std::vector<Part> parts_;
    std::vector<Rect> clips_;
    Matrix4 fromWorld_, toWorld_;
    Rect outerClip_;  // what the canvas above said last
    bool hasOuterClip_ = false, structureDirty_ = true;
};

}  // namespace engine
