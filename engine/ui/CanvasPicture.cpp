#include "engine/ui/CanvasPicture.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectMask.h"

namespace engine {
namespace {

constexpr size_t lookBack = 24;  // batches that may be passed over to find one with the same look
const Rect everywhere{-1e9f, -1e9f, 2e9f, 2e9f}, nowhere{2e9f, 2e9f, 0, 0};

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
// One without any area covers nothing.
Rect Covered(const Rect& rect) {
    return rect.width > 0 && rect.height > 0 ? rect : nowhere;
}
bool Same(const Rect& a, const Rect& b) {
    return std::memcmp(&a, &b, sizeof a) == 0;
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
        low = Min(low, each);
        high = Max(high, each);
    }
    return Rect::MinMax(low.x, low.y, high.x, high.y);
}

// An unused one keeps its mesh for the next, and nobody's material or picture.
void LetGo(CanvasBatch& batch) {
    if (!batch.material) return;
    batch.material = nullptr;
    batch.texture = nullptr;
    batch.look.Clear();
    batch.bindings.Clear();
    batch.members.clear();
}

}  // namespace

// ---- who is there

void CanvasPicture::Build(Canvas& canvas) {
    structureDirty_ = clipsDirty_ = false;
    ++builds;
    for (Graphic* graphic : graphics_)
        if (graphic) graphic->place_.canvas = nullptr;
    graphics_.clear();
    clips_.clear();
    strays_.clear();
    parts_.assign(1, {});
    batchCount_ = 0;

    State state{canvas.inheritedAlpha_, -1};
    const Clip outer{{}, nullptr, -1};
    if (const Rect area = AreaOf(outer, canvas); !Same(area, everywhere)) {
        clips_.push_back({area, nullptr, -1});
        state.clip = 0;
    }
    Walk(canvas.transform(), state, canvas);
    parts_.back().endBatch = batchCount_;
    for (size_t i = 0; i < batchCount_; ++i) batches_[i]->Allot();
    for (size_t i = batchCount_; i < batches_.size(); ++i) LetGo(*batches_[i]);
}

void CanvasPicture::Walk(Transform& transform, State state, const Canvas& canvas) {
    if (!transform.sceneObject().activeInHierarchy()) return;
    if (const RectTransform* rect = RectTransform::From(&transform)) {
        if (Canvas* other = rect->roles.canvas; other && other != &canvas) return Meet(*other, state);
        if (const CanvasGroup* group = rect->roles.group) state.alpha = group->AlphaBelow(state.alpha);
        if (rect->roles.graphic) Enter(*rect->roles.graphic, state, const_cast<Canvas&>(canvas));
        if (rect->roles.mask) {
            clips_.push_back({{}, rect, state.clip});
            clips_.back().area = AreaOf(clips_.back(), canvas);
            state.clip = int(clips_.size()) - 1;
        }
    }
    for (size_t i = 0; i < transform.children().size(); ++i) Walk(*transform.children()[i], state, canvas);
}

void CanvasPicture::Meet(Canvas& below, const State& state) {
    const Rect clip = Cut(everywhere, state.clip);
    if (below.inheritedAlpha_ != state.alpha || !Same(below.picture_.outerClip_, clip)) below.picture_.NoteStructure();
    below.inheritedAlpha_ = state.alpha;
    below.picture_.outerClip_ = clip;
    parts_.back().endBatch = batchCount_;
    parts_.back().canvas = &below;
    parts_.back().clip = state.clip;
    parts_.push_back({batchCount_, batchCount_, nullptr, -1});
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
    CanvasBatch& batch = BatchFor(graphic, state.clip);
    batch.reach = batch.members.empty() ? place.reach : Union(batch.reach, place.reach);
    batch.members.push_back(&graphic);
}

// Where the graphic lies, and what it covers.
void CanvasPicture::Measure(Graphic& graphic) {
    Graphic::Place& place = graphic.place_;
    place.matrix = fromWorld_ * graphic.transform().localToWorld();
    const bool empty = graphic.mesh_.vertexCount() == 0;
    place.reach = empty ? nowhere : Covered(Moved(BoxOf(graphic.mesh_.positions()), place.matrix));
}

void CanvasPicture::Forget(Graphic& graphic) {
    graphics_[size_t(graphic.place_.index)] = nullptr;
    graphic.place_.canvas = nullptr;
    NoteStructure();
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

// ---- order

CanvasBatch& CanvasPicture::BatchFor(Graphic& graphic, int clip) {
    Material& material = graphic.drawnMaterial();
    Texture* texture = graphic.mainTexture();
    const bool extras = !graphic.mesh_.extras().empty();
    const Rect reach = Cut(graphic.place_.reach, clip);
    const size_t first = std::max(parts_.back().firstBatch, batchCount_ > lookBack ? batchCount_ - lookBack : 0);
    for (size_t i = batchCount_; i-- > first;) {
        CanvasBatch& batch = *batches_[i];
        if (batch.Suits(material, texture, clip, extras)) {
            graphic.place_.batch = int(i);
            return batch;
        }
        if (batch.reach.Overlaps(reach) &&
            std::any_of(batch.members.begin(), batch.members.end(), [&](const Graphic* other) {
                return other->place_.reach.Overlaps(reach) && Cut(other->place_.reach, batch.clip).Overlaps(reach);
            }))
            break;
    }
    if (batchCount_ == batches_.size()) batches_.push_back(std::make_unique<CanvasBatch>());
    graphic.place_.batch = int(batchCount_);
    CanvasBatch& batch = *batches_[batchCount_++];
    batch.members.clear();
    batch.hasExtras = extras;
    batch.clip = clip;
    batch.SetLook(material, texture);
    batch.SetClip(Cut(everywhere, clip));
    batch.draw.SetMatrix(toWorld_);
    return batch;
}

// Whether what has moved still lies before and behind the right ones.
bool CanvasPicture::KeepsOrder() {
    struct Near {
        Rect reach;
        int index, batch;
    };
    static std::vector<Near> near;
    near.clear();
    Rect around = strays_[0]->place_.reach;
    for (const Graphic* stray : strays_) around = Union(around, stray->place_.reach);
    for (size_t i = 0; i < batchCount_; ++i) {
        if (!batches_[i]->reach.Overlaps(around)) continue;
        for (const Graphic* each : batches_[i]->members)
            if (each->place_.reach.Overlaps(around))
                near.push_back({Cut(each->place_.reach, batches_[i]->clip), each->place_.index, int(i)});
    }
    if (strays_.size() * near.size() > graphics_.size() * 32) return false;  // a new order comes cheaper
    for (const Graphic* stray : strays_) {
        const Graphic::Place& place = stray->place_;
        const Rect reach = Cut(place.reach, batches_[size_t(place.batch)]->clip);
        for (const Near& other : near)
            if (other.batch != place.batch && (other.batch < place.batch) != (other.index < place.index) &&
                other.reach.Overlaps(reach))
                return false;
    }
    return true;
}

// ---- masks

Rect CanvasPicture::RectOf(const RectTransform& rect) const {
    return Moved(rect.rect(), fromWorld_ * rect.localToWorld());
}

Rect CanvasPicture::Cut(const Rect& rect, int clip) const {
    if (clip < 0) return rect;
    return Covered(Common(rect, clips_[size_t(clip)].area));
}

Rect CanvasPicture::AreaOf(const Clip& clip, const Canvas& canvas) const {
    if (clip.mask) return Common(RectOf(*clip.mask), Cut(everywhere, clip.above));
    Rect area = everywhere;
    for (const Transform* at = canvas.transform().parent(); at; at = at->parent())
        if (const RectTransform* rect = RectTransform::From(const_cast<Transform*>(at)); rect && rect->roles.mask)
            area = Common(area, RectOf(*rect));
    return area;
}

void CanvasPicture::CutAnew(const Canvas& canvas) {
    clipsDirty_ = false;
    std::vector<bool> grown(clips_.size());
    for (size_t i = 0; i < clips_.size(); ++i) {
        const Rect before = std::exchange(clips_[i].area, AreaOf(clips_[i], canvas));
        grown[i] = !Contains(before, clips_[i].area);
    }
    for (size_t i = 0; i < batchCount_; ++i) {
        CanvasBatch& batch = *batches_[i];
        if (batch.clip < 0) continue;
        batch.SetClip(clips_[size_t(batch.clip)].area);
        if (!grown[size_t(batch.clip)]) continue;
        for (Graphic* member : batch.members)
            if (member->place_.reach.Overlaps(clips_[size_t(batch.clip)].area)) strays_.push_back(member);
    }
    for (const Part& part : parts_)
        if (Canvas* below = part.canvas.get(); below && part.clip >= 0) {
            below->picture_.outerClip_ = clips_[size_t(part.clip)].area;
            below->picture_.NoteClips();
        }
}

// ---- changes

void CanvasPicture::Refresh(Graphic& graphic, bool moved) {
    const Matrix4& toWorld = graphic.transform().localToWorld();  // read in any case, or its next move isn't told
    if (structureDirty_ || (moved && hidden_)) return;
    Graphic::Place& place = graphic.place_;
    if (moved) {
        const Matrix4 matrix = fromWorld_ * toWorld;
        // A canvas that moves takes everything along; then only rounding differs.
        bool same = true;
        for (size_t i = 0; i < 16 && same; ++i)
            same = std::fabs(place.matrix.m[i] - matrix.m[i]) < (i < 12 ? 1e-4f : 0.01f);
        if (same) return;
        place.matrix = matrix;
    }
    const int count = graphic.mesh_.vertexCount();
    if (place.batch < 0) {  // draws nothing, but may be touched
        if (count) NoteStructure();
        return;
    }
    CanvasBatch& batch = *batches_[size_t(place.batch)];
    if (!batch.HasRoomFor(graphic)) {
        place.hasGrown = true;
        return NoteStructure();
    }
    ++refreshes;
    const Rect box = batch.Write(graphic);
    if (count == 0 || Contains(place.reach, box) || Same(Covered(box), nowhere)) return;
    // Who only changes stays about there, and soon has covered all that it ever will.
    place.reach = moved || place.reach.width <= 0 ? box : Union(place.reach, box);
    batch.reach = Union(batch.reach, box);
    strays_.push_back(&graphic);
}

void CanvasPicture::Fade(Graphic& graphic, float alpha) {
    if (std::exchange(graphic.place_.alpha, alpha) == alpha || structureDirty_ || graphic.place_.batch < 0) return;
    ++refreshes;
    batches_[size_t(graphic.place_.batch)]->WriteColors(graphic);
}

void CanvasPicture::Follow(const Matrix4& toWorld) {
    if (!hidden_ && std::memcmp(&toWorld, &toWorld_, sizeof toWorld) == 0) return;
    const Matrix4 fromWorld = toWorld.inverse();
    hidden_ = fromWorld.m[15] == 0;
    if (hidden_) return;
    toWorld_ = toWorld;
    fromWorld_ = fromWorld;
    if (!clips_.empty() && !clips_[0].mask) NoteClips();
    for (size_t i = 0; i < batchCount_; ++i) batches_[i]->draw.SetMatrix(toWorld);
}

bool CanvasPicture::Settle(Canvas& canvas) {
    if (hidden_ || (!structureDirty_ && !clipsDirty_ && strays_.empty())) return false;
    if (clipsDirty_ && !structureDirty_) CutAnew(canvas);
    if (structureDirty_ || (!strays_.empty() && !KeepsOrder())) Build(canvas);
    strays_.clear();
    return true;
}

// ---- drawing

void CanvasPicture::Collect(bool overlay, int layers, int sortingLayer, int sortingOrder, DrawList& list) {
    if (hidden_) return;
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
