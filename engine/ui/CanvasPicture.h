// What a canvas draws: the meshes of its graphics, put together into as few calls as their order allows. The canvas's
// own.
//
// Graphics with the same look share a batch when nothing that lies between them in drawing order overlaps. One that
// changes or moves writes only itself; when somebody no longer lies before and behind the right ones the batches are
// made anew, and all of it when somebody came or went.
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
    void NoteClips() { clipsDirty_ = true; }  // a mask moved
    // A graphic has another mesh, stands elsewhere, or the groups above let more or less of it through.
    void Refresh(Graphic& graphic);
    void Move(Graphic& graphic, const Matrix4& toWorld);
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
    int64_t builds = 0, orders = 0, refreshes = 0;  // since it was made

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
    // Beside what a graphic itself keeps for the canvas, see Graphic::Place.
    struct Note {
        Rect box;       // around its mesh
        int look = -1;  // which of `looks_`; -1: it draws nothing
        int next = -1;  // in its batch
        bool hasOneColor = false;
    };
    // The corners of all graphics, those with extra values apart. Each graphic has a fixed place there, so one that
    // moves or changes writes only itself; in which order they are drawn is said by the triangles alone.
    class Sheet {
    public:
        explicit Sheet(bool hasExtras) : hasExtras_(hasExtras) {}
        Mesh* mesh() const { return mesh_.get(); }  // none before there was anything to draw
        void Clear() { vertices_ = indices_ = 0; }
        void Allot(Graphic& graphic);  // a place, with room to grow for those that did before
        void MakeRoom();               // for all of them
        bool HasRoomFor(const Graphic& graphic) const;
        void Write(Graphic& graphic, Note& note);
        void WritePositions(const Graphic& graphic);
        void WriteColors(Graphic& graphic, const Note& note);
        void ClearTriangles() { triangles_ = 0; }
        void AddTriangles(Graphic& graphic);
        int indexCount() const { return triangles_; }  // of those added so far

    private:
        void WriteTriangles(Graphic& graphic);
        Strong<Mesh> mesh_;
        bool hasExtras_;
        int vertices_ = 0, indices_ = 0, triangles_ = 0;
    };
    // What graphics have to have in common to be drawn together.
    struct Look {
        Strong<Material> material;
        Strong<Texture> texture;
        int clip = -1;
        bool hasExtras = false;
        PropertySheet values;
        Bindings bindings;
    };
    struct Batch {
        int look, first, last;  // graphics, in drawing order
        Rect reach;             // around all of them, and perhaps more
        DrawBatch draw;
    };
    // Some graphics, then perhaps a canvas that draws itself.
    struct Part {
        size_t firstGraphic = 0, endGraphic = 0, firstBatch = 0, endBatch = 0;
        Ref<Canvas> canvas;
        int clip = -1;
    };

    void Build(Canvas& canvas);
    void Walk(Transform& transform, State state, const Canvas& canvas);
    void Enter(Graphic& graphic, const State& state, Canvas& canvas);
    void Meet(Canvas& below, const State& state);
    int FindLook(Graphic& graphic, int clip);
    void SetClip(Look& look);

    void Order();
    void PutInBatch(int index, size_t firstBatch);
    bool IsCovered(const Batch& batch, const Rect& reach) const;
    bool KeepsOrder();
    void Stray(Graphic& graphic, const Rect& reach);

    Matrix4 ToCanvas(const Matrix4& toWorld) const;
    void CutAnew(const Canvas& canvas);
    Rect AreaOf(const Clip& clip, const Canvas& canvas) const;
    Rect RectOf(const RectTransform& rect) const;
    Rect Cut(const Rect& rect, int clip) const;  // what is left of it
    Sheet& SheetOf(const Note& note) { return sheets_[looks_[size_t(note.look)]->hasExtras]; }
    Note& NoteOf(const Graphic& graphic);

    std::vector<Graphic*> graphics_;
    std::vector<Note> notes_;  // on each of them
    std::array<Sheet, 2> sheets_{Sheet(false), Sheet(true)};
    std::vector<std::unique_ptr<Look>> looks_;  // some are kept for later, as are batches
    std::vector<Batch> batches_;
    size_t lookCount_ = 0, batchCount_ = 0;
    std::vector<Part> parts_;
    std::vector<Clip> clips_;
    std::vector<Graphic*> strays_;  // left the place for which the order was made
    Matrix4 fromWorld_, toWorld_;
    Rect outerClip_;  // what the canvas above said last
    bool structureDirty_ = true, clipsDirty_ = false;
    bool hidden_ = false;  // scaled to nothing; then all stays as it was
};

}  // namespace engine
