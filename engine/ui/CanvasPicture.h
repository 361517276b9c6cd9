// What a canvas draws: the meshes of its graphics, put together into as few calls as their order allows. The canvas's
// own.
//
// Graphics with the same look share a batch when nothing that lies between them in drawing order overlaps; pictures of
// a few textures, plain texts and colours share one look. One that changes or moves writes only itself, and what lies
// below a group moves and fades as one block. When somebody no longer lies before and behind the right ones the batches
// are made anew. When somebody came or went all are asked where they are now, but only the new ones write their
// corners.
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
    // The groups above one that has a block let more or less through.
    void Fade(const CanvasGroup& group, float above);
    static void Forget(Graphic& graphic);
    static void Forget(CanvasGroup& group);
    void Follow(const Matrix4& toWorld);  // the canvas stands there now
    void FollowBlocks(const Canvas& canvas);
    // Makes of all that a picture again. False when that took nothing.
    bool Settle(Canvas& canvas);
    void PlaceBlocks();  // last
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
    // What lies below a group, if nothing there is cut or drawn apart. Nobody tells when it moves or fades: the canvas
    // looks at all of them once a frame.
    struct Block {
        CanvasGroup* group;  // none when it has gone
        Transform* place;
        uint32_t version;                        // of the place, when the matrix was found
        float above, alpha;                      // what the groups above it let through, and what is left behind it
        size_t first, end;                       // graphics
        Matrix4 matrix;                          // to the canvas's space
        bool isPlaced = false, isFaded = false;  // its corners are there, and as bright
    };
    // The shader of pictures draws plain texts and colours, too.
    enum Kind : uint8_t { Picture, Letters, Plain };
    // Beside what a graphic itself keeps for the canvas, see Graphic::Place.
    struct Note {
        Rect reach;     // what it may cover before somebody has to look whether the drawing order still holds
        Rect outline;   // around its corners, in its block's space or the canvas's
        int look = -1;  // which of `looks_`; -1: it draws nothing
        int block = -1, batch = -1;
        int next = -1;  // in its batch
        int firstVertex = 0, vertexRoom = 0, written = 0, firstIndex = -1, indexRoom = 0;
        bool hasExtras = false;  // in which sheet that is
        bool isQuads = false;    // its triangles are those of plain quads
        Kind kind = Picture;
        uint8_t texture = 0;  // its place among its look's
    };
    // The corners of all graphics, those with extra values apart. Each graphic has a place there that stays, so one
    // that moves or changes writes only itself; in which order they are drawn is said by the triangles alone. Corners
    // in a block are kept as its own space has them, too.
    class Sheet {
    public:
        explicit Sheet(bool hasExtras) : hasExtras_(hasExtras) {}
        Mesh* mesh() const { return mesh_.get(); }  // none before there was anything to draw
        void Clear();
        void Allot(const Graphic& graphic, Note& note);  // a place, with room to grow for those that did before
        void GiveBack(const Note& note);
        bool isMostlyFree() const { return freeCorners_ > 1000 && freeCorners_ * 2 > vertices_; }
        void MakeRoom();  // for all of them
        static bool HasRoomFor(const Graphic& graphic, const Note& note);
        // Below a group as its block's space has them, until the block is placed.
        void Write(const Graphic& graphic, Note& note);
        void WritePositions(const Graphic& graphic, const Note& note);
        void WriteColors(const Graphic& graphic, const Note& note);
        // Brings the corners of blocks to where those are now.
        void Follow(std::span<const Block> blocks, const std::vector<Note>& notes);
        void ClearTriangles() { triangles_ = 0; }
        void AddTriangles(const Graphic& graphic, Note& note);
        void EndTriangles();
        int indexCount() const { return triangles_; }  // of those added so far

    private:
        struct Gap {
            int first, room;
        };
        void WriteTriangles(const Graphic& graphic, Note& note);
        Strong<Mesh> mesh_;
        std::vector<Vec3> inBlock_;
        std::vector<float> alphaInBlock_;
        std::vector<Gap> gaps_;
        bool hasExtras_;
        int vertices_ = 0, freeCorners_ = 0, triangles_ = 0;
    };
    // What graphics have to have in common to be drawn together.
    struct Look {
        static constexpr size_t letters = 4, textureCount = letters + 1;
        Strong<Material> material;
        std::array<Strong<Texture>, textureCount> textures;  // of pictures, and last of the letters among them
        std::array<bool, textureCount> usesTexture{};
        int clip = -1;
        bool hasExtras = false;
        // The one that such a graphic has there, or could have; -1 when there is no room.
        int PlaceOf(const Texture* texture, Kind kind) const;
        // Whether the material's own texture is another one since this was asked last.
        bool HasOtherTexture();
        const Texture* ownTexture = nullptr;
        uint64_t stamp = 0;  // of the material then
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
    void ReleaseGroups();
    void ReleaseGone();  // those who were there at the last build
    bool IsHere(const Graphic& graphic) const;
    void Walk(Transform& transform, State state, const Canvas& canvas);
    void Enter(Graphic& graphic, const State& state, Canvas& canvas);
    void Meet(Canvas& below, const State& state);
    void Open(CanvasGroup& group, State& state, Canvas& canvas);
    int FindLook(Material& material, Texture* texture, Kind kind, int clip, bool hasExtras);
    void DropUnusedLooks();
    void SetClip(Look& look);

    void Order();
    void PutInBatch(int index, size_t firstBatch);
    bool IsCovered(const Batch& batch, const Rect& reach) const;
    bool KeepsOrder();
    size_t MostComparisons() const { return graphics_.size() * 32; }  // beyond that a new order comes cheaper
    // With one look everything is one batch, wherever it lies.
    bool placesMatter() const { return lookCount_ > 1; }
    Rect ReachOf(const Note& note) const;
    void Stray(size_t index, const Rect& reach);
    void Move(Block& block, const Matrix4& matrix);

    Matrix4 ToCanvas(const Matrix4& toWorld) const;
    Matrix4 MatrixOf(const Block& block, const Transform& canvas) const;
    Matrix4 MatrixFor(const Transform& transform, int block) const;
    void CutAnew(const Canvas& canvas);
    Rect AreaOf(const Clip& clip, const Canvas& canvas) const;
    Rect RectOf(const RectTransform& rect) const;
    Rect Cut(const Rect& rect, int clip) const;  // what is left of it
    Sheet& SheetOf(const Note& note) { return sheets_[note.hasExtras]; }
    Note& NoteOf(const Graphic& graphic);
    const Block* BlockOf(const Note& note) const { return note.block < 0 ? nullptr : &blocks_[size_t(note.block)]; }

    std::vector<Graphic*> graphics_, graphicsBefore_;  // during a build those of the last one, too
    std::vector<Note> notes_, notesBefore_;            // on each of them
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
    float leastMove_ = 0;  // in the canvas's units, which may be metres
};

}  // namespace engine
