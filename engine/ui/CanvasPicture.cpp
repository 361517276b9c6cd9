/*
 * Turns the graphics below a canvas into batches and redoes as little as possible when they
 * change. Build walks the hierarchy, makes a note for each graphic and gives it vertices in one of
 * two sheets; Order then chains the notes into batches. Between builds, Refresh, Move, Fade and
 * FollowBlocks update single graphics or blocks, and leave larger work to Settle through
 * `structureDirty_`, `clipsDirty_` and `strays_`. Settle should therefore run before Collect hands
 * the batches to a draw list. Graphics, notes and blocks refer to each other by index, so entries
 * are emptied but not erased between builds.
 */
#include "engine/ui/CanvasPicture.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/InterfaceShaders.h"
#include "engine/ui/RectMask.h"

namespace engine {
namespace {

constexpr size_t lookBack = 24;  // number of previous batches that are searched for one with the same look
// `everywhere` reaches from -1e9 to 1e9 on both axes, so `nowhere`, at 2e9, lies outside it.
const Rect everywhere{-1e9f, -1e9f, 2e9f, 2e9f}, nowhere{2e9f, 2e9f, 0, 0};

Rect Union(const Rect& a, const Rect& b) {
    // A rectangle without width counts as nothing; otherwise `nowhere` would stretch the union out
    // to its position.
    if (a.width <= 0) return b;
    if (b.width <= 0) return a;
    return Rect::MinMax(std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.xMax(), b.xMax()),
                        std::max(a.yMax(), b.yMax()));
}
Rect Common(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    // Rectangles that don't touch give a size of 0, not a negative one: for 0 to 10 and 20 to 30,
    // x is 20 and the width is max(0, 10 - 20).
    return {x, y, std::max(0.0f, std::min(a.xMax(), b.xMax()) - x), std::max(0.0f, std::min(a.yMax(), b.yMax()) - y)};
}
bool Contains(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.xMax() <= outer.xMax() && inner.yMax() <= outer.yMax();
}
// Returns the area that the rectangle covers, which is `nowhere` if the rectangle is empty.
Rect Covered(const Rect& rect) {
    return rect.width > 0 && rect.height > 0 ? rect : nowhere;
}
bool Same(const Rect& a, const Rect& b) {
    return std::memcmp(&a, &b, sizeof a) == 0;
}
// Returns whether two matrices are equal except for rounding errors, which occur when the whole canvas moves. Positions
// may differ by less than `leastMove`.
bool IsAbout(const Matrix4& a, const Matrix4& b, float leastMove) {
    // Elements 12 to 14 are the offset, which is in units of the canvas and so needs its own
    // tolerance.
    for (size_t i = 12; i < 15; ++i)
        if (std::fabs(a.m[i] - b.m[i]) >= leastMove) return false;
    bool same = true;
    for (size_t i = 0; i < 12; ++i) same &= std::fabs(a.m[i] - b.m[i]) < 1e-4f;
    return same;
}

// Returns the bounding rectangle after the transformation.
Rect Moved(const Rect& rect, const Matrix4& matrix) {
    const float* m = matrix.data();
    const auto corner = [m](float x, float y) {
        return Vec2{m[0] * x + m[4] * y + m[12], m[1] * x + m[5] * y + m[13]};
    };
    const Vec2 a = corner(rect.x, rect.y), b = corner(rect.xMax(), rect.yMax());
    Vec2 low = Min(a, b), high = Max(a, b);
    // Without rotation or shear, two opposite corners determine the box, even if a negative scale
    // swaps them.
    if (m[1] != 0 || m[4] != 0) {
        const Vec2 c = corner(rect.x, rect.yMax()), d = corner(rect.xMax(), rect.y);
        low = Min(low, Min(c, d));
        high = Max(high, Max(c, d));
    }
    return Rect::MinMax(low.x, low.y, high.x, high.y);
}

// Returns the bounding rectangle of a mesh after the transformation.
Rect OutlineOf(const VertexHelper& mesh, const Matrix4& matrix) {
    const std::vector<Vec3>& positions = mesh.positions();
    if (positions.empty()) return {};
    Vec3 low = positions[0], high = low;
    for (const Vec3& each : positions) {
        low = Min(low, each);
        high = Max(high, each);
    }
    // Transforms the box and not each corner, so the result for a rotated mesh may be larger than
    // necessary.
    return Moved(Rect::MinMax(low.x, low.y, high.x, high.y), matrix);
}

}  // namespace

// ---- collecting graphics

void CanvasPicture::ReleaseGroups() {
    // Undoes what Open did. Blocks without a group are skipped, since Forget has already released
    // them.
    for (const Block& block : blocks_)
        if (block.group) {
            block.group->place_.canvas = nullptr;
            block.place->Unmute(Transform::Watcher::Interface);
        }
    blocks_.clear();
}

bool CanvasPicture::IsHere(const Graphic& graphic) const {
    const size_t index = size_t(graphic.place_.index);
    // The index may come from an older build or another canvas, so it only counts if the graphic
    // really stands there.
    return index < graphics_.size() && graphics_[index] == &graphic;
}

void CanvasPicture::ReleaseGone() {
    for (size_t i = 0; i < graphicsBefore_.size(); ++i) {
        const Note& note = notesBefore_[i];
        // Enter sets `vertexRoom` to 0 when a graphic takes over its old range, so only ranges
        // that nobody claimed are given back, including those of forgotten graphics.
        if (note.vertexRoom > 0) SheetOf(note).GiveBack(note);
        Graphic* graphic = graphicsBefore_[i];
        if (graphic && !IsHere(*graphic)) graphic->place_.canvas = nullptr;
    }
    graphicsBefore_.clear();
    notesBefore_.clear();
}

void CanvasPicture::Build(Canvas& canvas) {
    if (!graphicsBefore_.empty()) Clear();  // the last build was ended by an exception
    // Cleared before the walk, so that a change noted during it isn't lost but leads to another
    // build.
    structureDirty_ = clipsDirty_ = false;
    ++builds;
    graphicsBefore_.swap(graphics_);
    notesBefore_.swap(notes_);
    ReleaseGroups();
    clips_.clear();
    parts_.assign(1, {});
    const Vec2& size = canvas.rectTransform().size();
    // One hundred-thousandth of the longer side: 0.008 for a canvas of 800 x 600, and at most
    // 0.01.
    leastMove_ = 1e-5f * Clamp(std::max(size.x, size.y), 0.01f, 1000.0f);
    // The old looks stay in the list so that FindLook can reuse their textures and bindings.
    lookCount_ = 0;
    // reserves new ranges of vertices for all graphics, without gaps
    if (sheets_[0].isMostlyFree() || sheets_[1].isMostlyFree()) {
        // The sheets are emptied, so the old ranges must neither be taken over by Enter nor given
        // back by ReleaseGone. The list keeps its length because Enter still looks up notes by
        // their old index.
        notesBefore_.assign(notesBefore_.size(), {});
        for (Sheet& sheet : sheets_) sheet.Clear();
    }

    State state{canvas.inheritedAlpha_};
    const Clip outer{{}, nullptr, -1};
    // All masks above the canvas together form one clip. If there is one, it has index 0 and no
    // mask of its own, which is how Follow recognises it.
    if (const Rect area = AreaOf(outer, canvas); !Same(area, everywhere)) {
        clips_.push_back({area, nullptr, -1});
        state.clip = 0;
    }
    Walk(canvas.transform(), state, canvas);
    parts_.back().endGraphic = graphics_.size();
    ReleaseGone();
    for (Sheet& sheet : sheets_) sheet.MakeRoom();
    // Writing waits until the walk has given out all ranges and the sheets have made room for
    // them.
    for (size_t i = 0; i < graphics_.size(); ++i)
        if (Graphic* graphic = graphics_[i]; graphic && notes_[i].look >= 0 && !graphic->place_.isWritten) {
            SheetOf(notes_[i]).Write(*graphic, notes_[i]);
            graphic->place_.isWritten = true;
        }
    DropUnusedLooks();
    Order();
}

// A block moves and fades only by its own matrix and alpha. The areas of masks and other canvases
// wouldn't follow that matrix, and a group that ignores its parents must not fade with them, so
// any of these below rules a block out.
static bool MovesAsOne(const RectTransform& rect) {
    if (rect.roles.mask) return false;
    for (Transform* child : rect.children()) {
        const RectTransform* below = RectTransform::From(child);
        if (!below || below->roles.canvas || !MovesAsOne(*below)) return false;
        if (below->roles.group && below->roles.group->ignoreParentGroups()) return false;
    }
    return true;
}

// `state` is passed by value: what an object changes in it applies to the object and everything
// below, but not to its siblings.
void CanvasPicture::Walk(Transform& transform, State state, const Canvas& canvas) {
    if (!transform.sceneObject().activeInHierarchy()) return;
    const int blockAbove = state.block;
    if (const RectTransform* rect = RectTransform::From(&transform)) {
        // Everything below another canvas belongs to that canvas's own picture, so the walk ends
        // here.
        if (Canvas* other = rect->roles.canvas; other && other != &canvas) return Meet(*other, state);
        if (CanvasGroup* group = rect->roles.group) {
            // Blocks aren't nested. A group inside a block only multiplies the alpha of its
            // graphics.
            if (state.block < 0 && !rect->roles.canvas && MovesAsOne(*rect))
                Open(*group, state, const_cast<Canvas&>(canvas));
            else
                state.alpha = group->AlphaBelow(state.alpha);
        }
        // Comes before the mask is added, so a mask cuts what is below it but not the graphic on
        // its own object.
        if (rect->roles.graphic) Enter(*rect->roles.graphic, state, const_cast<Canvas&>(canvas));
        if (rect->roles.mask) {
            clips_.push_back({{}, rect, state.clip});
            // The area already includes the masks above, so a graphic needs to know only its
            // innermost clip.
            clips_.back().area = AreaOf(clips_.back(), canvas);
            state.clip = int(clips_.size()) - 1;
        }
    }
    for (size_t i = 0; i < transform.children().size(); ++i) Walk(*transform.children()[i], state, canvas);
    // The walk goes depth first, so the graphics of the block opened in this call are consecutive
    // and end here.
    if (state.block != blockAbove) blocks_.back().end = graphics_.size();
}

void CanvasPicture::Open(CanvasGroup& group, State& state, Canvas& canvas) {
    if (group.place_.canvas) Forget(group);  // the group still belonged to another canvas
    group.place_ = {&canvas, int(blocks_.size())};
    // Graphics in the block start again from 1, because the block carries the rest: with 0.5 above
    // and a group of 0.4, the block gets 0.2.
    const float above = std::exchange(state.alpha, 1);
    state.block = group.place_.block;
    Block& block = blocks_.emplace_back();
    block.group = &group;
    block.place = &group.transform();
    // From now on FollowBlocks notices moves by the transform's version. Each Mute needs its
    // Unmute, which comes from ReleaseGroups or Forget.
    block.place->Mute(Transform::Watcher::Interface);
    block.matrix = MatrixOf(block, canvas.transform());
    block.version = block.place->version();
    block.above = above;
    block.alpha = group.AlphaBelow(above);
    block.first = block.end = graphics_.size();
}

void CanvasPicture::Meet(Canvas& below, const State& state) {
    const Rect clip = Cut(everywhere, state.clip);
    // The other canvas has to build again only if the alpha or the area it gets from here has
    // changed.
    if (below.inheritedAlpha_ != state.alpha || !Same(below.picture_.outerClip_, clip)) below.picture_.NoteStructure();
    below.inheritedAlpha_ = state.alpha;
    below.picture_.outerClip_ = clip;
    Part& part = parts_.back();
    // Splits the batches here, so that Collect can draw the other canvas between the graphics
    // before and after it.
    part.endGraphic = graphics_.size();
    part.canvas = &below;
    part.clip = state.clip;
    parts_.push_back({.firstGraphic = graphics_.size()});
}

// Adds a graphic. If it was there before and hasn't changed, its vertices stay as they are.
void CanvasPicture::Enter(Graphic& graphic, const State& state, Canvas& canvas) {
    Graphic::Place& place = graphic.place_;
    if (place.canvas && place.canvas != &canvas) Forget(graphic);
    // If a canvas is set at this point, it is this one, and `index` is still that of the last
    // build. The old note must be found before the index is replaced.
    Note* before = std::exchange(place.canvas, &canvas) ? &notesBefore_[size_t(place.index)] : nullptr;
    place.index = int(graphics_.size());
    graphics_.push_back(&graphic);
    Note& note = notes_.emplace_back();
    if (graphic.verticesDirty_) {
        graphic.Rebuild();
        place.isWritten = false;
    }
    graphic.materialDirty_ = false;
    const Matrix4 matrix = MatrixFor(graphic.transform(), state.block);
    const bool stood =
        before && place.isWritten && place.alpha == state.alpha && IsAbout(place.matrix, matrix, leastMove_);
    place.alpha = state.alpha;
    // Keeps the matrix that the vertices were written with if the new one is about the same. Many
    // tiny moves thus add up until they count, instead of being lost one by one.
    if (!stood) place.matrix = matrix;
    // Stays false unless the old vertices prove usable below; Build writes all graphics for which
    // it is still false.
    place.isWritten = false;
    // Keeps its place in the list, but gets neither a look nor vertices.
    if (graphic.mesh_.vertexCount() == 0) return;
    Material *material = &graphic.drawnMaterial(), *shared = &InterfaceShaders::imageMaterial();
    Texture* texture = graphic.mainTexture();
    // Text is drawn with the image material too, which lets it share a batch with images. White
    // images need no texture slot of their own, so they go with any look of that material that has
    // the same clip.
    const Kind kind = material == &InterfaceShaders::textMaterial()        ? Letters
                      : material == shared && texture == &Texture::white() ? Plain
                                                                           : Picture;
    const bool hasExtras = !graphic.mesh_.extras().empty();
    const int look = FindLook(kind == Letters ? *shared : *material, texture, kind, state.clip, hasExtras);
    const auto texturePlace = uint8_t(looks_[size_t(look)]->PlaceOf(texture, kind));
    if (before && Sheet::HasRoomFor(graphic, *before)) {
        note = *before;
        // Marks the range as taken over for ReleaseGone.
        before->vertexRoom = 0;
        // The old vertices are usable only if nothing that went into them differs: besides matrix
        // and alpha, these are the kind, the index of the texture and whether positions are
        // relative to a block.
        place.isWritten =
            stood && note.kind == kind && note.texture == texturePlace && (note.block < 0) == (state.block < 0);
    } else {
        sheets_[hasExtras].Allot(graphic, note);
    }
    note.look = look;
    note.block = state.block;
    note.kind = kind;
    note.texture = texturePlace;
    // Otherwise the outline that was copied with the old note still holds.
    if (!place.isWritten) note.outline = OutlineOf(graphic.mesh_, matrix);
}

// Returns the shader property for an index in Look::textures.
static int TextureProperty(size_t place) {
    static const std::array<int, 5> properties{PropertyId("_MainTex"), PropertyId("_MainTex2"), PropertyId("_MainTex3"),
                                               PropertyId("_MainTex4"), PropertyId("_LetterTex")};
    return properties[place];
}

bool CanvasPicture::Look::HasOtherTexture() {
    // The stamp spares the lookup of the texture as long as the material hasn't been touched.
    if (std::exchange(stamp, material.held()->stamp()) == material.held()->stamp()) return false;
    const Texture* now = material.held()->GetTexture(TextureProperty(0));
    return std::exchange(ownTexture, now) != now;
}

// Only the default image shader supports several textures. It reads the texture's index from the second texture
// coordinates, so graphics that store extra data there can use only one texture.
int CanvasPicture::Look::PlaceOf(const Texture* texture, Kind kind) const {
    const bool several = material.held() == &InterfaceShaders::imageMaterial() && !hasExtras;
    const size_t first = kind == Letters ? letters : 0, end = kind == Letters ? textureCount : several ? letters : 1;
    if (kind == Plain) return 0;
    // Slots are filled in order, so this finds the texture if the look already uses it, and
    // otherwise the first free slot. A texture left over from an earlier build doesn't occupy its
    // slot.
    for (size_t i = first; i < end; ++i)
        if (!usesTexture[i] || textures[i].held() == texture) return int(i);
    return -1;
}

int CanvasPicture::FindLook(Material& material, Texture* texture, Kind kind, int clip, bool hasExtras) {
    const auto fits = [&](const Look& look) {
        return look.material.held() == &material && look.clip == clip && look.hasExtras == hasExtras &&
               look.PlaceOf(texture, kind) >= 0;
    };
    // `found` is one more than the index, so 0 means that no look fits. The latest looks are tried
    // first.
    size_t found = lookCount_;
    while (found > 0 && !fits(*looks_[found - 1])) --found;
    if (found == 0) {
        // Each look is allocated separately, because batches keep pointers to its values and
        // bindings, which must stay valid when the list grows.
        if (lookCount_ == looks_.size()) looks_.push_back(std::make_unique<Look>());
        found = ++lookCount_;
        Look& look = *looks_[found - 1];
        if (look.material.held() != &material) look.bindings.Clear();
        look.material = &material;
        // The result isn't needed: the call records the stamp and the texture that Settle compares
        // with later.
        look.HasOtherTexture();
        look.usesTexture = {};
        look.hasExtras = hasExtras;
        look.clip = clip;
        static const int moreTextures = PropertyId("_MoreTextures");
        // graphics with extra data can use only one texture, see PlaceOf
        look.values.SetFloat(moreTextures, hasExtras ? 0 : 1);
        SetClip(look);
    }
    Look& look = *looks_[found - 1];
    const auto place = size_t(look.PlaceOf(texture, kind));
    // Marks the slot as used, but sets the texture only if the last build left a different one
    // there.
    if (kind != Plain && !std::exchange(look.usesTexture[place], true) && look.textures[place].held() != texture) {
        look.textures[place] = texture;
        look.values.SetTexture(TextureProperty(place), texture);
    }
    return int(found) - 1;
}

// Releases the materials and textures that `looks_` still holds although no graphic uses them any more.
void CanvasPicture::DropUnusedLooks() {
    for (size_t i = 0; i < looks_.size(); ++i) {
        Look& look = *looks_[i];
        for (size_t place = 0; place < Look::textureCount; ++place) {
            if (i < lookCount_ && look.usesTexture[place]) continue;
            if (look.textures[place].held()) look.values.Remove(TextureProperty(place));
            look.textures[place] = nullptr;
        }
        if (i < lookCount_ || !look.material.held()) continue;
        // The emptied look stays in the list for a later build.
        look.material = nullptr;
        look.bindings.Clear();
    }
}

CanvasPicture::Note& CanvasPicture::NoteOf(const Graphic& graphic) {
    return notes_[size_t(graphic.place_.index)];
}

void CanvasPicture::Forget(Graphic& graphic) {
    CanvasPicture& picture = std::exchange(graphic.place_.canvas, nullptr)->picture_;
    const size_t index = size_t(graphic.place_.index);
    // Both lists are searched, since during a build the graphic may still stand in the old one.
    // The entry becomes null because erasing it would shift the indices of all that follow.
    for (auto* list : {&picture.graphics_, &picture.graphicsBefore_})
        if (index < list->size() && (*list)[index] == &graphic) (*list)[index] = nullptr;
    picture.NoteStructure();
}
void CanvasPicture::Forget(CanvasGroup& group) {
    CanvasPicture& picture = std::exchange(group.place_.canvas, nullptr)->picture_;
    Block& block = picture.blocks_[size_t(group.place_.block)];
    // The block itself remains until the next build, as notes refer to it by index.
    block.group = nullptr;
    block.place->Unmute(Transform::Watcher::Interface);
    picture.NoteStructure();
}

void CanvasPicture::Clear() {
    // After an interrupted build, some graphics may stand only in the old list, and these must
    // lose their link to the canvas as well.
    for (auto* list : {&graphics_, &graphicsBefore_}) {
        for (Graphic* graphic : *list)
            if (graphic) graphic->place_.canvas = nullptr;
        list->clear();
    }
    notes_.clear();
    notesBefore_.clear();
    ReleaseGroups();
    sheets_ = {Sheet(false), Sheet(true)};
    looks_.clear();
    batches_.clear();
    lookCount_ = batchCount_ = 0;
    parts_.clear();
    strays_.clear();
    structureDirty_ = true;
}

// ---- drawing order

void CanvasPicture::Order() {
    ++orders;
    orderDirty_ = false;
    batchCount_ = 0;
    for (Part& part : parts_) {
        part.firstBatch = batchCount_;
        // Graphics join only batches of their own part. An earlier batch would be drawn before the
        // canvas that lies between the parts.
        for (size_t i = part.firstGraphic; i < part.endGraphic; ++i)
            if (graphics_[i] && notes_[i].look >= 0) PutInBatch(int(i), part.firstBatch);
        part.endBatch = batchCount_;
    }
    for (Sheet& sheet : sheets_) sheet.ClearTriangles();
    for (size_t i = 0; i < batchCount_; ++i) {
        Batch& batch = batches_[i];
        Sheet& sheet = sheets_[looks_[size_t(batch.look)]->hasExtras];
        batch.draw.firstIndex = sheet.indexCount();
        // Only the triangles are put in the order of the batches, so that each batch is one range
        // of indices; the vertices stay where they are.
        for (int each = batch.first; each >= 0; each = notes_[size_t(each)].next)
            sheet.AddTriangles(*graphics_[size_t(each)], notes_[size_t(each)]);
        batch.draw.indexCount = sheet.indexCount() - batch.draw.firstIndex;
    }
    for (Sheet& sheet : sheets_) sheet.EndTriangles();
}

void CanvasPicture::PutInBatch(int index, size_t firstBatch) {
    Note& note = notes_[size_t(index)];
    Look& look = *looks_[size_t(note.look)];
    note.next = -1;
    if (placesMatter()) note.reach = ReachOf(note);
    const Rect reach = Cut(note.reach, look.clip);
    // With 100 batches, the search ends at number 76, or earlier if the part begins later.
    const size_t first = std::max(firstBatch, batchCount_ > lookBack ? batchCount_ - lookBack : 0);
    for (size_t i = batchCount_; i-- > first;) {
        Batch& batch = batches_[i];
        // Tested before the overlap: a graphic may cover others in the batch it joins, because it
        // is drawn last there.
        if (batch.look == note.look) {
            note.batch = int(i);
            notes_[size_t(batch.last)].next = index;
            batch.last = index;
            batch.reach = Union(batch.reach, note.reach);
            return;
        }
        // The graphic has to be drawn after this batch, so it can't join an older one. After an
        // image batch and a text batch, a further image joins the first if it touches no text, and
        // otherwise starts a third.
        if (IsCovered(batch, reach)) break;
    }
    if (batchCount_ == batches_.size()) batches_.resize(batchCount_ * 2 + 4);
    note.batch = int(batchCount_);
    Batch& batch = batches_[batchCount_++];
    batch.look = note.look;
    batch.first = batch.last = index;
    batch.reach = note.reach;
    batch.draw.mesh = sheets_[look.hasExtras].mesh();
    batch.draw.material = look.material.held();
    batch.draw.overrides = &look.values;
    batch.draw.bindings = &look.bindings;
    // Batches are reused with their old matrix, which is replaced only if the canvas has moved
    // since.
    if (std::memcmp(&batch.draw.object.matrix, &toWorld_, sizeof toWorld_) != 0) batch.draw.SetMatrix(toWorld_);
}

bool CanvasPicture::IsCovered(const Batch& batch, const Rect& reach) const {
    // The box of the whole batch rules out most cases before its graphics are checked one by one.
    if (!batch.reach.Overlaps(reach)) return false;
    const int clip = looks_[size_t(batch.look)]->clip;
    for (int i = batch.first; i >= 0; i = notes_[size_t(i)].next) {
        const Rect& other = notes_[size_t(i)].reach;
        // What lies outside a graphic's mask isn't drawn, so only the visible part counts. `reach`
        // must already be cut by the caller.
        if (other.Overlaps(reach) && Cut(other, clip).Overlaps(reach)) return true;
    }
    return false;
}

// Returns whether the present batches still result in the right drawing order after graphics have moved.
bool CanvasPicture::KeepsOrder() {
    if (orderDirty_) return false;
    struct Near {
        Rect reach;
        int index, batch;
    };
    // Kept between calls to save allocations, so this function must not run on two threads at
    // once.
    static std::vector<Near> near;
    near.clear();
    // Needs at least one stray, which Settle makes sure of.
    Rect around = notes_[size_t(strays_[0])].reach;
    for (const int stray : strays_) around = Union(around, notes_[size_t(stray)].reach);
    const auto reachOf = [this](const Note& note) { return Cut(note.reach, looks_[size_t(note.look)]->clip); };
    for (size_t i = 0; i < batchCount_; ++i) {
        if (!batches_[i].reach.Overlaps(around)) continue;
        for (int each = batches_[i].first; each >= 0; each = notes_[size_t(each)].next)
            if (const Note& other = notes_[size_t(each)]; other.reach.Overlaps(around))
                near.push_back({reachOf(other), each, int(i)});
    }
    // With this many pairs, ordering everything anew is preferred.
    if (strays_.size() * near.size() > MostComparisons()) return false;
    for (const int stray : strays_) {
        const Note& note = notes_[size_t(stray)];
        const Rect reach = reachOf(note);
        for (const Near& other : near)
            if (other.batch != note.batch && (other.batch < note.batch) != (other.index < stray) &&
                other.reach.Overlaps(reach))
                return false;
    }
    return true;
}

// ---- masks

Rect CanvasPicture::RectOf(const RectTransform& rect) const {
    // A rotated mask therefore cuts along the upright box around it.
    return Moved(rect.rect(), fromWorld_ * rect.localToWorld());
}

Rect CanvasPicture::Cut(const Rect& rect, int clip) const {
    if (clip < 0) return rect;
    // An empty result becomes `nowhere`, which lies outside all visible areas.
    return Covered(Common(rect, clips_[size_t(clip)].area));
}

void CanvasPicture::SetClip(Look& look) {
    static const int clipRect = PropertyId("_ClipRect");
    const Rect area = Cut(everywhere, look.clip);
    look.values.SetVector(clipRect, {area.x, area.y, area.xMax(), area.yMax()});
}

Rect CanvasPicture::AreaOf(const Clip& clip, const Canvas& canvas) const {
    if (clip.mask) return Common(RectOf(*clip.mask), Cut(everywhere, clip.above));
    Rect area = everywhere;
    // Starts at the parent, since Walk finds a mask on the canvas itself.
    for (const Transform* at = canvas.transform().parent(); at; at = at->parent())
        if (const RectTransform* rect = RectTransform::From(const_cast<Transform*>(at)); rect && rect->roles.mask)
            area = Common(area, RectOf(*rect));
    return area;
}

void CanvasPicture::CutAnew(const Canvas& canvas) {
    clipsDirty_ = false;
    std::vector<bool> grown(clips_.size());
    // A clip comes after the one above it, so that one's area is already up to date when AreaOf
    // uses it.
    for (size_t i = 0; i < clips_.size(); ++i) {
        const Rect before = std::exchange(clips_[i].area, AreaOf(clips_[i], canvas));
        // A shrinking area can't uncover new overlaps, so only graphics in areas that gained
        // something need a check of their order.
        grown[i] = !Contains(before, clips_[i].area);
    }
    for (size_t i = 0; i < lookCount_; ++i)
        if (looks_[i]->clip >= 0) SetClip(*looks_[i]);
    for (size_t i = 0; i < batchCount_; ++i) {
        const int clip = looks_[size_t(batches_[i].look)]->clip;
        if (clip < 0 || !grown[size_t(clip)] || !placesMatter()) continue;
        for (int each = batches_[i].first; each >= 0; each = notes_[size_t(each)].next)
            if (notes_[size_t(each)].reach.Overlaps(clips_[size_t(clip)].area)) strays_.push_back(each);
    }
    for (const Part& part : parts_)
        if (Canvas* below = part.canvas.get(); below && part.clip >= 0) {
            // Other canvases take the masks above them into account, so they have to cut anew in
            // turn.
            below->picture_.outerClip_ = clips_[size_t(part.clip)].area;
            below->picture_.NoteClips();
        }
}

// ---- graphics that change, move or fade

void CanvasPicture::Refresh(Graphic& graphic) {
    // Comes before any return, so that a later build writes the graphic again.
    graphic.place_.isWritten = false;
    if (structureDirty_) return;
    Note& note = NoteOf(graphic);
    const int count = graphic.mesh_.vertexCount();
    if (note.look < 0) {  // draws nothing, but may receive pointer events
        if (count) NoteStructure();
        return;
    }
    if (count && !Sheet::HasRoomFor(graphic, note)) {
        // Records the growth for the next time ranges are given out. A mesh that became empty
        // doesn't get here and keeps its range.
        graphic.place_.hasGrown = true;
        return NoteStructure();
    }
    ++refreshes;
    graphic.place_.isWritten = true;
    note.outline = OutlineOf(graphic.mesh_, graphic.place_.matrix);
    SheetOf(note).Write(graphic, note);
    // The vertices were written relative to the block, so PlaceBlocks has to apply the block's
    // matrix and alpha again.
    if (note.block >= 0) blocks_[size_t(note.block)].isPlaced = blocks_[size_t(note.block)].isFaded = false;
    if (!placesMatter()) return;
    // A graphic that keeps changing usually stays in about the same place. Its `reach` is therefore enlarged instead of
    // replaced: soon it contains all these places, and no further checks are needed.
    const Rect reach = ReachOf(note);
    if (!Contains(note.reach, reach)) Stray(size_t(graphic.place_.index), Union(note.reach, reach));
}

void CanvasPicture::Move(Graphic& graphic) {
    if (hidden_) NoteStructure();  // a hidden canvas isn't updated, but checks everything when it is visible again
    if (structureDirty_) return;
    Note& note = NoteOf(graphic);
    const Matrix4 matrix = MatrixFor(graphic.transform(), note.block);
    if (IsAbout(graphic.place_.matrix, matrix, leastMove_)) return;
    graphic.place_.matrix = matrix;
    if (note.look < 0) return;
    ++refreshes;
    note.outline = OutlineOf(graphic.mesh_, matrix);
    SheetOf(note).WritePositions(graphic, note);
    if (note.block >= 0) blocks_[size_t(note.block)].isPlaced = false;
    if (!placesMatter()) return;
    const Rect reach = ReachOf(note);
    // Unlike in Refresh, the reach is replaced: a graphic that travels would otherwise soon claim
    // its whole path.
    if (!Contains(note.reach, reach)) Stray(size_t(graphic.place_.index), reach);
}

void CanvasPicture::FollowBlocks(const Canvas& canvas) {
    if (structureDirty_ || hidden_) return;
    // smaller changes of alpha are ignored; this is a quarter of the smallest step of a screen's colours
    constexpr float leastSeen = 1.0f / 1024;
    const Transform& own = canvas.transform();
    for (Block& block : blocks_) {
        if (!block.group) continue;
        // Compares with the alpha that was last applied, so slow fades add up: steps of 0.0005
        // take effect every second time.
        if (const float alpha = block.group->AlphaBelow(block.above); std::fabs(alpha - block.alpha) > leastSeen) {
            block.alpha = alpha;
            block.isFaded = false;
            ++refreshes;
        }
        // An unchanged version spares the calculation of the matrix. If the matrix turns out about
        // the same, the old one is kept, but the version is still noted.
        if (block.place->version() == block.version) continue;
        if (const Matrix4 matrix = MatrixOf(block, own); !IsAbout(block.matrix, matrix, leastMove_))
            Move(block, matrix);
        block.version = block.place->version();
    }
}

void CanvasPicture::Move(Block& block, const Matrix4& matrix) {
    block.matrix = matrix;
    block.isPlaced = false;
    ++refreshes;
    // Vertices are left to PlaceBlocks; here only the drawing order is at stake. Once
    // `orderDirty_` is set, Order will find all reaches anyway, so the loop can stop.
    for (size_t i = block.first; i < block.end && placesMatter() && !orderDirty_; ++i)
        if (notes_[i].look >= 0)
            if (const Rect reach = ReachOf(notes_[i]); !Contains(notes_[i].reach, reach)) Stray(i, reach);
}

void CanvasPicture::Stray(size_t index, const Rect& reach) {
    // What covers nothing can't disturb the order, so its old, larger reach may stay.
    if (reach.width <= 0) return;
    Note& note = notes_[index];
    note.reach = reach;
    Batch& batch = batches_[size_t(note.batch)];
    // The batch's box only grows until the next Order. That may cost extra comparisons but misses
    // no overlap.
    batch.reach = Union(batch.reach, reach);
    strays_.push_back(int(index));
    // The strays are usually among the neighbours that KeepsOrder compares them with, so it would
    // give up at about this number anyway.
    orderDirty_ |= strays_.size() * strays_.size() > MostComparisons();
}

void CanvasPicture::Fade(Graphic& graphic, float alpha) {
    // If a build is due, the old alpha must stay: Enter compares it with the new one to see
    // whether the vertices are out of date.
    if (structureDirty_ || std::exchange(graphic.place_.alpha, alpha) == alpha) return;
    const Note& note = NoteOf(graphic);
    if (note.look < 0) return;
    ++refreshes;
    SheetOf(note).WriteColors(graphic, note);
    if (note.block >= 0) blocks_[size_t(note.block)].isFaded = false;
}

void CanvasPicture::Fade(const CanvasGroup& group, float above) {
    // Only stores the value; FollowBlocks combines it with the group's own alpha and notices the
    // change.
    if (!structureDirty_) blocks_[size_t(group.place_.block)].above = above;
}

void CanvasPicture::PlaceBlocks() {
    const auto isSettled = [](const Block& block) { return block.isPlaced && block.isFaded; };
    if (hidden_ || std::ranges::all_of(blocks_, isSettled)) return;  // avoids uploading unchanged meshes
    for (Sheet& sheet : sheets_) sheet.Follow(blocks_, notes_);
    for (Block& block : blocks_) block.isPlaced = block.isFaded = true;
}

// ---- matrices of graphics and blocks

Rect CanvasPicture::ReachOf(const Note& note) const {
    const Block* block = BlockOf(note);
    // In a block, the outline is relative to the group and still needs the block's matrix.
    return Covered(block ? Moved(note.outline, block->matrix) : note.outline);
}

Matrix4 CanvasPicture::MatrixOf(const Graphic& graphic) const {
    const Block* block = BlockOf(notes_[size_t(graphic.place_.index)]);
    return block ? block->matrix * graphic.place_.matrix : graphic.place_.matrix;
}

static Matrix4 Within(const Transform& transform, const Transform& top) {
    // `top` must be the transform itself or one above it, or the recursion would run past the
    // root. Its own position isn't included.
    if (&transform == &top) return {};
    return Within(*transform.parent(), top)
        .Child(transform.localPosition(), transform.localRotation(), transform.localScale());
}
Matrix4 CanvasPicture::MatrixOf(const Block& block, const Transform& canvas) const {
    const Transform& place = *block.place;
    // Directly below the canvas, the local values already give the matrix, without a detour
    // through the world.
    if (place.parent() != &canvas) return ToCanvas(place.localToWorld());
    const Vec3 &at = place.localPosition(), &scale = place.localScale();
    const Quat& turn = place.localRotation();
    if (turn.x != 0 || turn.y != 0 || turn.z != 0) return Matrix4::TRS(at, turn, scale);
    // The same matrix without a rotation: position 30, 40, 0 and scale 2 give 2, 2, 2 on the
    // diagonal and 30, 40, 0 in the last column.
    return {{scale.x, 0, 0, 0, 0, scale.y, 0, 0, 0, 0, scale.z, 0, at.x, at.y, at.z, 1}};
}
Matrix4 CanvasPicture::MatrixFor(const Transform& transform, int block) const {
    // In a block, the matrix is relative to the group, so moving the group leaves the matrices of
    // its graphics as they are. The block must still have its group.
    return block < 0 ? ToCanvas(transform.localToWorld())
                     : Within(transform, blocks_[size_t(block)].group->transform());
}

// Converts a matrix to the world into one to the canvas's space. This multiplication is faster for canvases that aren't
// rotated in the world, as most aren't.
Matrix4 CanvasPicture::ToCanvas(const Matrix4& toWorld) const {
    const auto& m = fromWorld_.m;
    if (m[1] != 0 || m[2] != 0 || m[4] != 0 || m[6] != 0 || m[8] != 0 || m[9] != 0) return fromWorld_ * toWorld;
    const std::array<float, 4> scale{m[0], m[5], m[10], 1};
    Matrix4 result;
    for (size_t column = 0; column < 16; column += 4)
        for (size_t row = 0; row < 4; ++row) result.m[column + row] = toWorld.m[column + row] * scale[row];
    // The offset is added to the last column only, which relies on `toWorld` having 0, 0, 0, 1 as
    // its bottom row.
    for (size_t row = 12; row < 15; ++row) result.m[row] += m[row];
    return result;
}

void CanvasPicture::Follow(const Matrix4& toWorld) {
    if (!hidden_ && std::memcmp(&toWorld, &toWorld_, sizeof toWorld) == 0) return;
    const Matrix4 fromWorld = toWorld.inverse();
    // An inverse with 0 here marks the canvas as hidden. The previous matrices are then kept, and
    // the test above lets a hidden canvas through even if it returns to the same place.
    hidden_ = fromWorld.m[15] == 0;
    if (hidden_) return;
    toWorld_ = toWorld;
    fromWorld_ = fromWorld;
    // Clip 0 without a mask comes from masks above the canvas, and the canvas has now moved
    // relative to them.
    if (!clips_.empty() && !clips_[0].mask) NoteClips();
    // Vertices are in the canvas's space, so a move of the whole canvas changes only this matrix.
    for (size_t i = 0; i < batchCount_; ++i) batches_[i].draw.SetMatrix(toWorld);
}

bool CanvasPicture::Settle(Canvas& canvas) {
    if (hidden_) return false;
    for (size_t i = 0; i < lookCount_; ++i) structureDirty_ |= looks_[i]->HasOtherTexture();
    // Must be read before the steps below reset the flags.
    const bool hasChanged = structureDirty_ || clipsDirty_ || !strays_.empty();
    // Comes before the check of the order because it may add strays. A build computes all areas
    // itself.
    if (clipsDirty_ && !structureDirty_) CutAnew(canvas);
    if (structureDirty_)
        Build(canvas);
    else if (!strays_.empty() && !KeepsOrder())
        Order();
    // The strays have been checked by now, or a new order has made them obsolete.
    strays_.clear();
    return hasChanged;
}

// ---- adding the batches to a camera's draw list

void CanvasPicture::Collect(bool overlay, int layers, int sortingLayer, int sortingOrder, DrawList& list) {
    if (hidden_) return;
    // Each part draws its own batches and then the canvas that ended it, which keeps the order of
    // the hierarchy. The last part has no such canvas.
    for (const Part& part : parts_) {
        for (size_t i = part.firstBatch; i < part.endBatch; ++i) {
            DrawBatch& draw = batches_[i].draw;
            draw.sortingLayer = sortingLayer;
            draw.sortingOrder = sortingOrder;
            draw.canvas = overlay ? DrawBatch::Overlay : DrawBatch::OnCamera;
            list.AddCanvas(draw);
        }
        if (Canvas* other = part.canvas.get();
            other && other->activeAndEnabled() && layers & 1 << other->sceneObject().layer()) {
            const bool own = other->overrideSorting();
            // A canvas without its own sorting takes over the values given here, not its own, and
            // passes them on to canvases further below.
            other->picture_.Collect(overlay, layers, own ? other->sortingLayerId() : sortingLayer,
                                    own ? other->sortingOrder() : sortingOrder, list);
        }
    }
}

}  // namespace engine
