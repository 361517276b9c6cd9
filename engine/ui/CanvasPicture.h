// Combines the graphics of a canvas into as few draw batches as their drawing order allows. Internal to Canvas.
//
// Graphics with the same look share a batch if nothing that overlaps them has to be drawn in between. Images from a few
// textures, plain texts and plain colours can share one look. A graphic that changes or moves only writes its own
// vertices, and everything below a CanvasGroup moves and fades as one block. The batches are computed again when
// graphics have moved so that the drawing order would be wrong. When graphics were added or removed, the whole
// hierarchy is checked, but only the new graphics write their vertices.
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
    void NoteClips() { clipsDirty_ = true; }  // reports that a mask has moved or changed its size
    // Update a graphic that has a new mesh, has moved, or is faded by the groups above it.
    void Refresh(Graphic& graphic);
    void Move(Graphic& graphic);
    void Fade(Graphic& graphic, float alpha);
    // Updates everything below `group` after the combined alpha of the groups above it has changed to `above`.
    void Fade(const CanvasGroup& group, float above);
    static void Forget(Graphic& graphic);
    static void Forget(CanvasGroup& group);
    void Follow(const Matrix4& toWorld);  // updates the matrices after the canvas has moved to `toWorld`
    void FollowBlocks(const Canvas& canvas);
    // Brings the batches up to date. Returns false if there was nothing to do.
    bool Settle(Canvas& canvas);
    void PlaceBlocks();  // updates the vertices of moved or faded blocks; must be called after all other updates
    void Clear();
    // Adds the batches to the draw list of a camera whose culling mask is `layers`. A nested canvas has the layer of
    // its own object.
    void Collect(bool overlay, int layers, int sortingLayer, int sortingOrder, DrawList& list);

    // In drawing order. Null for graphics that were removed since the last build.
    const std::vector<Graphic*>& graphics() const { return graphics_; }
    Matrix4 MatrixOf(const Graphic& graphic) const;  // returns the matrix from the graphic to the canvas's space
    size_t batchCount() const { return batchCount_; }
    // For statistics: how often the graphics were collected, a drawing order was computed, and a graphic or block was
    // updated.
    int64_t builds = 0, orders = 0, refreshes = 0;

private:
    // What a graphic inherits from the objects above it.
    struct State {
        float alpha = 1;
        int clip = -1;   // index in `clips_`
        int block = -1;  // index in `blocks_`
    };
    struct Clip {
        Rect area;
        const RectTransform* mask;  // null if `area` comes from the masks above the canvas
        int above;
    };
    // Everything below a CanvasGroup, if there are neither masks nor other canvases. There is no notification when a
    // block moves or fades: the canvas checks all blocks once per frame.
    struct Block {
        CanvasGroup* group;  // null if the group was removed
        Transform* place;
        uint32_t version;  // version of `place` for which `matrix` was computed
        // `above`: the combined alpha of all groups above this one; `alpha`: the same multiplied by this group's own
        // alpha
        float above, alpha;
        size_t first, end;                       // range in `graphics_`
        Matrix4 matrix;                          // matrix from the block to the canvas's space
        bool isPlaced = false, isFaded = false;  // whether the vertices have the present position and alpha
    };
    // What a graphic consists of: an image, glyphs or a plain colour. The image shader can draw all three.
    enum Kind : uint8_t { Picture, Letters, Plain };
    // Data about a graphic, in addition to Graphic::Place.
    struct Note {
        Rect reach;     // area that the graphic may cover without a new check of the drawing order
        Rect outline;   // bounding rectangle of its vertices, in the space of its block or of the canvas
        int look = -1;  // index in `looks_`; -1: it draws nothing
        int block = -1, batch = -1;
        int next = -1;  // the next graphic in the same batch
        int firstVertex = 0, vertexRoom = 0, written = 0, firstIndex = -1, indexRoom = 0;
        // whether its vertices have extra data; they are then stored in the second of the two `sheets_`
        bool hasExtras = false;
        bool isQuads = false;  // its triangles are those of plain quads
        Kind kind = Picture;
        uint8_t texture = 0;  // index in Look::textures
    };
    // The vertices of all graphics; those with extra data have a sheet of their own. Each graphic has a fixed range, so
    // that one that moves or changes only writes its own vertices. The drawing order affects only the indices. Vertices
    // in a block are also stored in the block's own space.
    class Sheet {
    public:
        explicit Sheet(bool hasExtras) : hasExtras_(hasExtras) {}
        Mesh* mesh() const { return mesh_.get(); }  // null until there is something to draw
        void Clear();
        // Reserves a range of vertices for the graphic. A graphic that has outgrown an earlier range gets extra room.
        void Allot(const Graphic& graphic, Note& note);
        void GiveBack(const Note& note);
        bool isMostlyFree() const { return freeCorners_ > 1000 && freeCorners_ * 2 > vertices_; }
        void MakeRoom();  // resizes the mesh for all reserved ranges
        static bool HasRoomFor(const Graphic& graphic, const Note& note);
        // Writes the vertices of a graphic. In a block, they are written in the block's space; Follow then transforms
        // them.
        void Write(const Graphic& graphic, Note& note);
        void WritePositions(const Graphic& graphic, const Note& note);
        void WriteColors(const Graphic& graphic, const Note& note);
        // Updates the vertices of all blocks that have moved or faded: their positions in the canvas's space, and their
        // alpha.
        void Follow(std::span<const Block> blocks, const std::vector<Note>& notes);
        void ClearTriangles() { triangles_ = 0; }
        void AddTriangles(const Graphic& graphic, Note& note);
        void EndTriangles();
        int indexCount() const { return triangles_; }  // number of indices added so far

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
    // What graphics must have in common to share a batch.
    struct Look {
        static constexpr size_t letters = 4, textureCount = letters + 1;
        Strong<Material> material;
        // The textures for images, and as the last one the texture with the glyphs of plain texts.
        std::array<Strong<Texture>, textureCount> textures;
        std::array<bool, textureCount> usesTexture{};
        int clip = -1;
        bool hasExtras = false;
        // Returns the index in `textures` for this texture, which may be a free one; -1 if there is no room.
        int PlaceOf(const Texture* texture, Kind kind) const;
        // Returns whether the material's own texture has changed since the last call.
        bool HasOtherTexture();
        const Texture* ownTexture = nullptr;
        uint64_t stamp = 0;  // the material's stamp at the last call of HasOtherTexture
        PropertySheet values;
        Bindings bindings;
    };
    struct Batch {
        int look, first, last;  // `look` is an index in `looks_`, the others in `graphics_`
        Rect reach;             // area that contains all graphics of the batch; may be larger than necessary
        DrawBatch draw;
    };
    // A range of graphics, followed by a nested canvas that draws itself, if there is one.
    struct Part {
        size_t firstGraphic = 0, endGraphic = 0, firstBatch = 0, endBatch = 0;
        Ref<Canvas> canvas;
        int clip = -1;
    };

    void Build(Canvas& canvas);
    void ReleaseGroups();
    void ReleaseGone();  // frees what belonged to graphics that were removed since the last build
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
    // Number of comparisons beyond which computing a new order is cheaper.
    size_t MostComparisons() const { return graphics_.size() * 32; }
    // Returns whether the positions of graphics affect the batches. They don't if all graphics share one `Look`,
    // because a single batch then draws everything.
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
    Rect Cut(const Rect& rect, int clip) const;  // returns the part of the rectangle inside the clip
    Sheet& SheetOf(const Note& note) { return sheets_[note.hasExtras]; }
    Note& NoteOf(const Graphic& graphic);
    const Block* BlockOf(const Note& note) const { return note.block < 0 ? nullptr : &blocks_[size_t(note.block)]; }

    std::vector<Graphic*> graphics_, graphicsBefore_;  // the second list holds the previous graphics during a build
    std::vector<Note> notes_, notesBefore_;            // one note for each entry of `graphics_` and `graphicsBefore_`
    std::vector<Block> blocks_;
    std::array<Sheet, 2> sheets_{Sheet(false), Sheet(true)};
    std::vector<std::unique_ptr<Look>> looks_;  // unused looks and batches are kept for reuse
    std::vector<Batch> batches_;
    size_t lookCount_ = 0, batchCount_ = 0;
    std::vector<Part> parts_;
    std::vector<Clip> clips_;
    std::vector<int> strays_;  // graphics that have left the area for which the order was computed
    // true: so many graphics have left their areas that computing a new drawing order is cheaper than comparing them
    bool orderDirty_ = false;
    Matrix4 fromWorld_, toWorld_;
    Rect outerClip_;  // the clip that the canvas above has set last
    bool structureDirty_ = true, clipsDirty_ = false;
    bool hidden_ = false;  // whether the canvas is scaled to 0; nothing is updated then
    float leastMove_ = 0;  // the smallest movement that counts, in the canvas's units, which may be metres
};

}  // namespace engine
