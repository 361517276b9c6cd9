#include "engine/ui/CanvasPicture.h"

#include <bit>

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/math/Corners.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectMask.h"

namespace engine {
namespace {

constexpr size_t lookBack = 24;  // batches that may be passed over to find one with the same look
const Rect everywhere{-1e9f, -1e9f, 2e9f, 2e9f};

Rect Union(const Rect& a, const Rect& b) {
    return Rect::MinMax(std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.xMax(), b.xMax()),
                        std::max(a.yMax(), b.yMax()));
}
Rect Common(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.0f, std::min(a.xMax(), b.xMax()) - x), std::max(0.0f, std::min(a.yMax(), b.yMax()) - y)};
}
bool Contains(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.xMax() <= outer.xMax() && inner.yMax() <= outer.yMax();
}

Rect Moved(const Rect& rect, const Matrix4& matrix) {
    Rect box;
    for (int i = 0; i < 4; ++i) {
        const Vec3 corner = matrix.Point({i & 1 ? rect.xMax() : rect.x, i & 2 ? rect.yMax() : rect.y, 0});
        box = i ? Union(box, {corner.x, corner.y, 0, 0}) : Rect{corner.x, corner.y, 0, 0};
    }
    return box;
}

Rect BoxOf(const std::vector<Vec3>& positions) {
    Vec3 low = positions[0], high = low;
    for (const Vec3& each : positions) {
        low.x = std::min(low.x, each.x);
        low.y = std::min(low.y, each.y);
        high.x = std::max(high.x, each.x);
        high.y = std::max(high.y, each.y);
    }
    return Rect::MinMax(low.x, low.y, high.x, high.y);
}

const std::array<float, 256> shares = [] {
    std::array<float, 256> values{};
    for (size_t i = 0; i < 256; ++i) values[i] = float(i) / 255;
    return values;
}();

}  // namespace

// ---- who is there

void CanvasPicture::Build(Canvas& canvas) {
    structureDirty_ = false;
    ++builds;
    toWorld_ = canvas.transform().localToWorld();
    fromWorld_ = toWorld_.inverse();
    graphics_.clear();
    clips_.clear();
    parts_.assign(1, {});
    batchCount_ = 0;

    State state;
    for (Transform* at = canvas.transform().parent(); at; at = at->parent()) {
        const RectTransform* rect = RectTransform::From(at);
        if (!rect) continue;
        if (rect->roles.mask) {
            clips_.assign(1, clips_.empty() ? RectOf(*rect) : Common(clips_[0], RectOf(*rect)));
            state.clip = 0;
        }
    }
    state.alpha = canvas.inheritedAlpha_;
    hasOuterClip_ = state.clip == 0;
    Walk(canvas.transform(), state, canvas);
    EndPart(nullptr);
    for (size_t i = 0; i < batchCount_; ++i) Allot(*batches_[i]);
}

void CanvasPicture::Walk(Transform& transform, State state, const Canvas& canvas) {
    if (!transform.sceneObject().activeInHierarchy()) return;
    if (const RectTransform* rect = RectTransform::From(&transform)) {
        if (const CanvasGroup* group = rect->roles.group)
            state.alpha = group->alpha() * (group->ignoreParentGroups ? 1 : state.alpha);
        if (Canvas* other = rect->roles.canvas; other && other != &canvas) {
            const Rect clip = state.clip >= 0 ? clips_[size_t(state.clip)] : everywhere;
            if (other->inheritedAlpha_ != state.alpha || std::memcmp(&other->picture_.outerClip_, &clip, sizeof clip))
                other->picture_.NoteStructure();
            other->inheritedAlpha_ = state.alpha;
            other->picture_.outerClip_ = clip;
            return EndPart(other);
        }
        if (rect->roles.graphic) Enter(*rect->roles.graphic, state, const_cast<Canvas&>(canvas));
        if (rect->roles.mask) {
            const Rect own = RectOf(*rect);
            clips_.push_back(state.clip >= 0 ? Common(clips_[size_t(state.clip)], own) : own);
            state.clip = int(clips_.size()) - 1;
        }
    }
    for (size_t i = 0; i < transform.children().size(); ++i) Walk(*transform.children()[i], state, canvas);
}

Rect CanvasPicture::RectOf(const RectTransform& rect) const {
    return Moved(rect.rect(), fromWorld_ * rect.localToWorld());
}

void CanvasPicture::Enter(Graphic& graphic, const State& state, Canvas& canvas) {
    Graphic::Place& place = graphic.place_;
    if (place.canvas && place.canvas != &canvas) place.canvas->picture_.Forget(graphic);
    place.canvas = &canvas;
    place.index = int(graphics_.size());
    place.alpha = state.alpha;
    place.batch = -1;
    graphics_.push_back(&graphic);
    if (graphic.verticesDirty_) graphic.Rebuild();
    graphic.materialDirty_ = false;
    Measure(graphic);
    if (graphic.mesh_.vertexCount() == 0) return;
    Batch& batch = BatchFor(graphic, state.clip);
    batch.reach = batch.members.empty() ? place.reach : Union(batch.reach, place.reach);
    batch.members.push_back(&graphic);
}

void CanvasPicture::Forget(Graphic& graphic) {
    graphics_[size_t(graphic.place_.index)] = nullptr;
    graphic.place_.canvas = nullptr;
}

void CanvasPicture::Clear() {
    for (Graphic* graphic : graphics_)
        if (graphic) graphic->place_.canvas = nullptr;
    graphics_.clear();
    batches_.clear();
    batchCount_ = 0;
    parts_.clear();
    structureDirty_ = true;
}

// ---- batches

// Where the graphic lies, and what it covers.
void CanvasPicture::Measure(Graphic& graphic) {
    Graphic::Place& place = graphic.place_;
    const RectTransform& rect = graphic.rectTransform();
    place.matrix = fromWorld_ * rect.localToWorld();
    const bool empty = graphic.mesh_.vertexCount() == 0;
    const Rect box = empty ? rect.rect() : BoxOf(graphic.mesh_.positions());
    place.extent = place.hasGrown ? Union(place.extent, Union(box, rect.rect())) : box;
    place.reach = Moved(place.extent, place.matrix);
}

CanvasPicture::Batch& CanvasPicture::BatchFor(Graphic& graphic, int clip) {
    Material& material = graphic.drawnMaterial();
    Texture* texture = graphic.mainTexture();
    const bool extras = !graphic.mesh_.extras().empty();
    const Rect& reach = graphic.place_.reach;
    const size_t first = std::max(parts_.back().firstBatch, batchCount_ > lookBack ? batchCount_ - lookBack : 0);
    for (size_t i = batchCount_; i-- > first;) {
        Batch& batch = *batches_[i];
        if (batch.material.held() == &material && batch.texture.held() == texture && batch.clip == clip &&
            batch.hasExtras == extras) {
            graphic.place_.batch = int(i);
            return batch;
        }
        if (batch.reach.Overlaps(reach) &&
            std::any_of(batch.members.begin(), batch.members.end(),
                        [&](const Graphic* other) { return other->place_.reach.Overlaps(reach); }))
            break;
    }
    if (batchCount_ == batches_.size()) batches_.push_back(std::make_unique<Batch>());
    graphic.place_.batch = int(batchCount_);
    Batch& batch = *batches_[batchCount_++];
    batch.members.clear();
    batch.hasExtras = extras;
    batch.clip = clip;
    SetLook(batch, material, texture);
    return batch;
}

void CanvasPicture::SetLook(Batch& batch, Material& material, Texture* texture) {
    static const int mainTexture = PropertyId("_MainTex"), clipRect = PropertyId("_ClipRect");
    if (batch.texture.held() != texture || !batch.look.Has(mainTexture)) {
        batch.texture = texture;
        batch.look.SetTexture(mainTexture, texture);
    }
    const Rect area = batch.clip >= 0 ? clips_[size_t(batch.clip)] : everywhere;
    batch.look.SetVector(clipRect, {area.x, area.y, area.xMax(), area.yMax()});
    if (batch.material.held() != &material) {
        batch.material = &material;
        batch.bindings.Clear();
    }
    if (!batch.mesh) {
        batch.mesh = MakeAsset<Mesh>();
        batch.mesh->SetSubMeshCount(1);
        batch.mesh->MarkDynamic();
    }
    batch.draw.mesh = batch.mesh.held();
    batch.draw.material = batch.material.held();
    batch.draw.overrides = &batch.look;
    batch.draw.bindings = &batch.bindings;
    batch.draw.SetMatrix(toWorld_);
}

void CanvasPicture::EndPart(Canvas* next) {
    parts_.back().endBatch = batchCount_;
    parts_.back().canvas = next;
    if (next) parts_.push_back({batchCount_, batchCount_, nullptr});
}

// ---- corners

// Gives every member its place, with room to grow for those that did before, and writes them.
void CanvasPicture::Allot(Batch& batch) {
    int vertices = 0, indices = 0;
    for (Graphic* graphic : batch.members) {
        Graphic::Place& place = graphic->place_;
        const VertexHelper& mesh = graphic->mesh_;
        place.firstVertex = vertices;
        place.firstIndex = indices;
        place.vertexRoom = mesh.vertexCount();
        if (place.hasGrown) place.vertexRoom = (place.vertexRoom * 3 / 2 + 16) & ~3;
        place.indexRoom = std::max(mesh.indexCount(), place.vertexRoom / 4 * 6);
        place.quads = false;
        place.written = place.vertexRoom;
        place.paint.reset();
        vertices += place.vertexRoom;
        indices += place.indexRoom;
    }
    Mesh::Lists lists = batch.mesh->Edit();
    lists.positions.resize(size_t(vertices));
    lists.colors.resize(size_t(vertices));
    lists.uvs[0].resize(size_t(vertices));
    const size_t extras = batch.hasExtras ? size_t(vertices) : 0;
    for (size_t set = 1; set < 4; ++set) lists.uvs[set].resize(extras);
    lists.normals.resize(extras);
    lists.tangents.resize(extras);
    lists.indices.resize(size_t(indices));
    batch.mesh->SetPart(0, {0, indices});
    for (Graphic* graphic : batch.members) Write(*graphic);
}

static Color Tinted(const Color32& color, const Color& tint) {
    return {shares[color[0]] * tint.r, shares[color[1]] * tint.g, shares[color[2]] * tint.b, shares[color[3]] * tint.a};
}

// Gives the box around them, too.
static Rect WritePositions(const std::vector<Vec3>& from, const Matrix4& matrix, Vec3* to) {
    const float* m = matrix.data();
    const bool upright = m[1] == 0 && m[2] == 0 && m[4] == 0 && m[6] == 0 && m[8] == 0 && m[9] == 0;
    const size_t count = from.size(), quads = upright ? count & ~size_t(3) : 0;
    const Corners scale = Corners::All({m[0], m[5], m[10]}), offset = Corners::All({m[12], m[13], m[14]});
    Corners lowest = Corners::All({1e9f, 1e9f, 0}), highest = Corners::All({-1e9f, -1e9f, 0});
    for (size_t i = 0; i < quads; i += 4) {
        const Corners moved = Corners::From(&from[i]) * scale + offset;
        moved.To(to + i);
        lowest = Min(lowest, moved);
        highest = Max(highest, moved);
    }
    std::array<Vec3, 8> ends;
    lowest.To(&ends[0]);
    highest.To(&ends[4]);
    Vec2 low = ends[0].xy(), high = ends[4].xy();
    for (size_t i = 1; i < 4; ++i) {
        low = Min(low, ends[i].xy());
        high = Max(high, ends[4 + i].xy());
    }
    for (size_t i = quads; i < count; ++i) {
        to[i] = matrix.Point(from[i]);
        low = Min(low, to[i].xy());
        high = Max(high, to[i].xy());
    }
    return Rect::MinMax(low.x, low.y, high.x, high.y);
}

// Most graphics have one colour and keep it.
void CanvasPicture::WriteColors(Graphic& graphic, Color* to) {
    Graphic::Place& place = graphic.place_;
    const std::vector<Color32>& from = graphic.mesh_.colors();
    if (from.empty()) return;
    const Color tint = graphic.tint_.withAlpha(graphic.tint_.a * place.alpha);
    const uint32_t first = std::bit_cast<uint32_t>(from[0]);
    uint32_t others = 0;
    for (const Color32& color : from) others |= std::bit_cast<uint32_t>(color) ^ first;
    if (others) {
        for (size_t i = 0; i < from.size(); ++i) to[i] = Tinted(from[i], tint);
        place.paint.reset();
        return;
    }
    const Color paint = Tinted(from[0], tint);
    if (place.paint && std::memcmp(&*place.paint, &paint, sizeof paint) == 0) return;
    place.paint = paint;
    std::fill_n(to, place.vertexRoom, paint);
}

Rect CanvasPicture::Write(Graphic& graphic) {
    Graphic::Place& place = graphic.place_;
    Batch& batch = *batches_[size_t(place.batch)];
    const VertexHelper& mesh = graphic.mesh_;
    const size_t first = size_t(place.firstVertex), count = size_t(mesh.vertexCount());
    Mesh::Lists lists = batch.mesh->Edit();
    const Rect box = WritePositions(mesh.positions(), place.matrix, lists.positions.data() + first);
    // Corners without a use lie in one point, so plain quads need their triangles only once.
    for (size_t i = count; i < size_t(place.written); ++i) lists.positions[first + i] = {};
    place.written = int(count);
    WriteColors(graphic, lists.colors.data() + first);
    std::copy(mesh.uvs().begin(), mesh.uvs().end(), lists.uvs[0].begin() + ptrdiff_t(first));
    for (size_t i = 0; batch.hasExtras && i < count; ++i) {
        const VertexHelper::Extra& extra = mesh.extras()[i];
        for (size_t set = 1; set < 4; ++set) lists.uvs[set][first + i] = extra.uv[set - 1];
        lists.normals[first + i] = extra.normal;
        lists.tangents[first + i] = extra.tangent;
    }
    if (mesh.quadsOnly() && place.quads) return box;
    place.quads = mesh.quadsOnly();
    int* index = lists.indices.data() + place.firstIndex;
    if (place.quads)
        VertexHelper::WriteQuads(index, place.firstVertex, place.vertexRoom / 4);
    else
        mesh.WriteIndices(index, place.firstVertex);
    std::fill(index + (place.quads ? place.vertexRoom / 4 * 6 : mesh.indexCount()), index + place.indexRoom,
              place.firstVertex);
    return box;
}

void CanvasPicture::Refresh(Graphic& graphic, bool moved) {
    if (structureDirty_) return;
    Graphic::Place& place = graphic.place_;
    const int count = graphic.mesh_.vertexCount();
    if (place.batch < 0) {  // draws nothing, but may be touched
        if (count) NoteStructure();
        if (moved) place.matrix = fromWorld_ * graphic.transform().localToWorld();
        return;
    }
    const Batch& batch = *batches_[size_t(place.batch)];
    if (count > place.vertexRoom || graphic.mesh_.indexCount() > place.indexRoom ||
        batch.hasExtras != !graphic.mesh_.extras().empty()) {
        place.hasGrown = true;
        return NoteStructure();
    }
    if (moved) {
        const Matrix4 before = place.matrix;
        place.matrix = fromWorld_ * graphic.transform().localToWorld();
        // A canvas that moves takes everything along; then only rounding differs.
        bool same = true;
        for (size_t i = 0; i < 16 && same; ++i)
            same = std::fabs(before.m[i] - place.matrix.m[i]) < (i < 12 ? 1e-4f : 0.01f);
        if (same) {
            place.matrix = before;
            return;
        }
    }
    ++refreshes;
    const Rect box = Write(graphic);
    if (count && !Contains(place.reach, box)) {
        place.hasGrown = true;
        NoteStructure();
    }
}

void CanvasPicture::Follow(const Matrix4& toWorld) {
    if (std::memcmp(&toWorld, &toWorld_, sizeof toWorld) == 0) return;
    toWorld_ = toWorld;
    fromWorld_ = toWorld.inverse();
    if (hasOuterClip_) NoteStructure();
    for (size_t i = 0; i < batchCount_; ++i) batches_[i]->draw.SetMatrix(toWorld);
}

void CanvasPicture::Collect(bool overlay, int layers, int sortingLayer, int sortingOrder, DrawList& list) {
    for (const Part& part : parts_) {
        for (size_t i = part.firstBatch; i < part.endBatch; ++i) {
            DrawBatch& draw = batches_[i]->draw;
            draw.sortingLayer = sortingLayer;
            draw.sortingOrder = sortingOrder;
            draw.canvas = overlay ? DrawBatch::Overlay : DrawBatch::OnCamera;
            list.AddCanvas(draw);
        }
        if (Canvas* other = part.canvas.get();
            other && other->activeAndEnabled() && layers & 1 << other->sceneObject().layer()) {
            const bool own = other->overrideSorting();
            other->picture_.Collect(overlay, layers, own ? other->sortingLayerId() : sortingLayer,
                                    own ? other->sortingOrder() : sortingOrder, list);
        }
    }
}

}  // namespace engine
