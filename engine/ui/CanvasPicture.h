// What a canvas draws: the meshes of its graphics, put together into as few calls as their order allows. The canvas's
// own.
//
// Graphics with the same look share a batch when nothing that lies between them in drawing order overlaps. One that
// changes or moves writes only itself, and what lies below a group moves and fades as one block. When somebody no
// longer lies before and behind the right ones the batches are made anew, and all of it when somebody came or went.
#pragma once

#include "engine/core/Transform.h"
#include "engine/render/Binding.h"
#include "engine/render/DrawList.h"
#include "engine/render/Mesh.h"

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class RectTransform;

class CanvasPicture {
public:
    void NoteStructure() { structureDirty_ = true; }
    void NoteClips() { clipsDirty_ = true; }  // a mask moved
    // A graphic has another mesh, stands elsewhere, or the groups above let more or less of it through.
    void Refresh(Graphic& graphic);
    void Move(Graphic& graphic);
    void Fade(Graphic& graphic, float alpha);
    // So does all below a group that has a block.
    void Move(CanvasGroup& group);
    void Fade(CanvasGroup& group, float alpha);
    static void Forget(Graphic& graphic);
    static void Forget(CanvasGroup& group);
    void Follow(const Matrix4& toWorld);  // the canvas stands there now
    // Makes of all that a picture again. False when that took nothing.
    bool Settle(Canvas& canvas);
    void Clear();
    // For a camera that sees these layers; a canvas is on its own object's.
    void Collect(bool overlay, int layers, int sortingLayer, int sortingOrder, DrawList& list);

    // In drawing order; none where one has gone since the last build.
    const std::vector<Graphic*>& graphics() const { return graphics_; }
    Matrix4 MatrixOf(const Graphic& graphic) const;  // to the canvas's space
    size_t batchCount() const { return batchCount_; }
    int64_t builds = 0, orders = 0, refreshes = 0;  // since it was made

private:
    // What its surroundings do to a graphic.
    struct State {
        float alpha = 1;
        int clip = -1;   // which of `clips_`
        int block = -1;  // which of `blocks_`
    };
    struct Clip {
        Rect area;
        const RectTransform* mask;  // none: what the masks above the canvas leave
        int above;
    };
    // What lies below a group, if nothing there is cut or drawn apart.
    struct Block {
        CanvasGroup* group;  // none when it has gone
        Matrix4 matrix;      // to the canvas's space
        float alpha;
        size_t first, end;             // graphics
        std::array<size_t, 2> corner;  // the first one in each sheet
        std::array<size_t, 2> corners;
    };
    // Beside what a graphic itself keeps for the canvas, see Graphic::Place.
    struct Note {
        Rect reach;     // what it may cover before somebody has to look whether the drawing order still holds
        Rect outline;   // around its corners, in its block's space or the canvas's
        int look = -1;  // which of `looks_`; -1: it draws nothing
        int block = -1, batch = -1;
        int next = -1;  // in its batch
        int firstVertex = 0, vertexRoom = 0, written = 0, firstIndex = -1, indexRoom = 0;
        bool quads = false;  // its triangles are those of plain quads
    };
    // The corners of all graphics, those with extra values apart. Each graphic has a fixed place there, so one that
    // moves or changes writes only itself; in which order they are drawn is said by the triangles alone. Corners in a
    // block are kept as its own space has them, too.
    class Sheet {
    public:
        explicit Sheet(bool hasExtras) : hasExtras_(hasExtras) {}
        Mesh* mesh() const { return mesh_.get(); }  // none before there was anything to draw
        void Clear() { vertices_ = indices_ = 0; }
        size_t cornerCount() const { return size_t(vertices_); }
        void Allot(const Graphic& graphic, Note& note);  // a place, with room to grow for those that did before
        void MakeRoom();                                 // for all of them
        bool HasRoomFor(const Graphic& graphic, const Note& note) const;
        void Write(const Graphic& graphic, Note& note, const Block* block);
        void WritePositions(const Graphic& graphic, const Note& note, const Block* block);
        void WriteColors(const Graphic& graphic, const Note& note, const Block* block);
        // Some corners of a block, where it now is.
        void Place(size_t first, size_t count, const Matrix4& toCanvas);
        void Fade(size_t first, size_t count, float alpha);
        void ClearTriangles() { triangles_ = 0; }
        void AddTriangles(const Graphic& graphic, Note& note);
        int indexCount() const { return triangles_; }  // of those added so far

    private:
        void WriteTriangles(const Graphic& graphic, Note& note);
        Strong<Mesh> mesh_;
        std::vector<Vec3> inBlock_;
        std::vector<float> alphaInBlock_;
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
    void Release();  // who was there
    void Walk(Transform& transform, State state, const Canvas& canvas);
    void Enter(Graphic& graphic, const State& state, Canvas& canvas);
    void Meet(Canvas& below, const State& state);
    void Open(CanvasGroup& group, State& state, Canvas& canvas);
    void Close(Block& block);
    int FindLook(Graphic& graphic, int clip);
    void SetClip(Look& look);

    void Order();
    void PutInBatch(int index, size_t firstBatch);
    bool IsCovered(const Batch& batch, const Rect& reach) const;
    bool KeepsOrder();
    size_t MostComparisons() const { return graphics_.size() * 32; }  // beyond that a new order comes cheaper
    Rect ReachOf(const Note& note) const;
    void Stray(size_t index, const Rect& reach);

    Matrix4 ToCanvas(const Matrix4& toWorld) const;
    Matrix4 MatrixFor(const Transform& transform, int block) const;
    void CutAnew(const Canvas& canvas);
    Rect AreaOf(const Clip& clip, const Canvas& canvas) const;
    Rect RectOf(const RectTransform& rect) const;
    Rect Cut(const Rect& rect, int clip) const;  // what is left of it
    Sheet& SheetOf(const Note& note) { return sheets_[looks_[size_t(note.look)]->hasExtras]; }
    Note& NoteOf(const Graphic& graphic);
    const Block* BlockOf(const Note& note) const { return note.block < 0 ? nullptr : &blocks_[size_t(note.block)]; }

    std::vector<Graphic*> graphics_;
    std::vector<Note> notes_;  // on each of them
    std::vector<Block> blocks_;
    std::array<Sheet, 2> sheets_{Sheet(false), Sheet(true)};
    std::vector<std::unique_ptr<Look>> looks_;  // some are kept for later, as are batches
    std::vector<Batch> batches_;
    size_t lookCount_ = 0, batchCount_ = 0;
    std::vector<Part> parts_;
    std::vector<Clip> clips_;
    std::vector<int> strays_;  // graphics that left the place for which the order was made
    bool orderDirty_ = false;  // they are too many to compare
    Matrix4 fromWorld_, toWorld_;
    Rect outerClip_;  // what the canvas above said last
    bool structureDirty_ = true, clipsDirty_ = false;
    bool hidden_ = false;  // scaled to nothing; then all stays as it was
};

}  // namespace engine
