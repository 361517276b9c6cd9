// What a canvas draws: the meshes of its graphics, put together into as few calls as their order allows. The canvas's
// own.
//
// Graphics with the same look share a batch when nothing that lies between them in drawing order overlaps. One that
// changes or moves writes only itself; all are put together anew when somebody came, went or no longer lies before and
// behind the right ones.
#pragma once

#include "engine/core/Transform.h"
#include "engine/ui/CanvasBatch.h"

namespace engine {

class Canvas;
class Graphic;
class RectTransform;

class CanvasPicture {
public:
    void NoteStructure() { structureDirty_ = true; }
    void NoteClips() { clipsDirty_ = true; }  // a mask moved
    // After the graphic's mesh or place changed, or how much of it the groups above let through.
    void Refresh(Graphic& graphic, bool moved);
    void Fade(Graphic& graphic, float alpha);
    void Forget(Graphic& graphic);
    void Follow(const Matrix4& toWorld);  // the canvas stands there now
    // Makes of all that a picture again. False when that took nothing.
    bool Settle(Canvas& canvas);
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
    struct Clip {
        Rect area;
        const RectTransform* mask;  // none: what the masks above the canvas leave
        int above;
    };
    // Some batches, then perhaps a canvas that draws itself.
    struct Part {
        size_t firstBatch = 0, endBatch = 0;
        Ref<Canvas> canvas;
        int clip = -1;
    };

    void Build(Canvas& canvas);
    void Walk(Transform& transform, State state, const Canvas& canvas);
    void Enter(Graphic& graphic, const State& state, Canvas& canvas);
    void Meet(Canvas& below, const State& state);
    CanvasBatch& BatchFor(Graphic& graphic, int clip);
    void Measure(Graphic& graphic);
    void CutAnew(const Canvas& canvas);
    bool KeepsOrder();
    Rect AreaOf(const Clip& clip, const Canvas& canvas) const;
    Rect RectOf(const RectTransform& rect) const;
    Rect Cut(const Rect& rect, int clip) const;  // what is left of it

    std::vector<Graphic*> graphics_;
    std::vector<std::unique_ptr<CanvasBatch>> batches_;  // some are kept for later
    size_t batchCount_ = 0;
    std::vector<Part> parts_;
    std::vector<Clip> clips_;
    std::vector<Graphic*> strays_;  // left the place for which the order was made
    Matrix4 fromWorld_, toWorld_;
    Rect outerClip_;  // what the canvas above said last
    bool structureDirty_ = true, clipsDirty_ = false;
    bool hidden_ = false;  // scaled to nothing; then all stays as it was
};

}  // namespace engine
