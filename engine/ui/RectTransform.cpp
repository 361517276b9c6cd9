/*
 * Keeps two descriptions of a rectangle in agreement: anchors, pivot, anchored position and size
 * delta on one side, local position and actual size on the other. Most setters change the first
 * side and call Settle, which derives the second; LocalPlacementWritten goes the opposite way. A
 * changed size or pivot spreads through TellSizeChanged to the child rectangles and then to the
 * listeners. Changes of the child list go to the listeners and the canvas.
 */
#include "engine/ui/RectTransform.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"

namespace engine {

static bool Same(const Vec2& a, const Vec2& b) {
    return a.x == b.x && a.y == b.y;
}

RectTransform& RectTransform::Of(SceneObject& object) {
    RectTransform* present = From(&object.transform());
    return present ? *present : object.AddComponent<RectTransform>();
}

void RectTransform::SetAnchors(const Vec2& min, const Vec2& max) {
    if (Same(min, anchorMin_) && Same(max, anchorMax_)) return;
    anchorMin_ = min;
    anchorMax_ = max;
    Settle();
}

void RectTransform::SetPivot(const Vec2& pivot) {
    if (Same(pivot, pivot_)) return;
    pivot_ = pivot;
    Settle();
    // The size doesn't depend on the pivot, so Settle reports nothing. But rect() has shifted, and
    // the children's reference points with it.
    TellSizeChanged();
}

void RectTransform::SetAnchoredPosition(const Vec2& position) {
    if (Same(position, anchoredPosition_)) return;
    anchoredPosition_ = position;
    Settle();
}

void RectTransform::SetAnchoredPosition3D(const Vec3& position) {
    SetAnchoredPosition(position.xy());
    // Comes after the anchored position, so that x and y are already the new ones and only z
    // differs.
    if (position.z != localPosition_.z) SetLocalPosition({localPosition_.x, localPosition_.y, position.z});
}

void RectTransform::SetLocal2D(Vec2 position, float scale) {
    localPosition_ = {position.x, position.y, 0};
    localScale_ = {scale, scale, 1};
    // Derives the anchored position here instead of calling Settle: neither position nor scale
    // affects the size.
    anchoredPosition_ = position - Reference();
    MarkMoved();
}

void RectTransform::SetSizeDelta(const Vec2& sizeDelta) {
    if (Same(sizeDelta, sizeDelta_)) return;
    sizeDelta_ = sizeDelta;
    Settle();
}

void RectTransform::SetOffsetMin(const Vec2& offset) {
    const Vec2 change = offset - offsetMin();
    // Example for one axis with pivot 0.5, position 0 and size delta 100: moving the lower offset
    // from -50 to -30 gives position 10 and size delta 80, so the upper offset stays at 50.
    anchoredPosition_ += change * (Vec2::one - pivot_);
    sizeDelta_ -= change;
    Settle();
}

void RectTransform::SetOffsetMax(const Vec2& offset) {
    const Vec2 change = offset - offsetMax();
    anchoredPosition_ += change * pivot_;
    sizeDelta_ += change;
    Settle();
}

void RectTransform::SetSize(int axis, float size) {
    // The size delta enters the size with factor 1, so adding the missing difference is enough. In
    // a parent 200 wide, stretched with delta -20, the size is 180; asking for 150 gives delta
    // -50.
    Vec2 delta = sizeDelta_;
    (axis == 0 ? delta.x : delta.y) += size - (axis == 0 ? size_.x : size_.y);
    SetSizeDelta(delta);
}

void RectTransform::Fill(float left, float bottom, float right, float top) {
    SetAnchors(Vec2::zero, Vec2::one);
    SetOffsetMin({left, bottom});
    SetOffsetMax({-right, -top});
}

void RectTransform::LieOn(const RectTransform& other) {
    SetAnchors(other.anchorMin_, other.anchorMax_);
    SetPivot(other.pivot_);
    SetSizeDelta(other.sizeDelta_);
    SetAnchoredPosition3D(other.anchoredPosition3D());
    if (!(localRotation() == other.localRotation())) SetLocalRotation(other.localRotation());
    if (!(localScale() == other.localScale())) SetLocalScale(other.localScale());
}

std::array<Vec3, 4> RectTransform::localCorners() const {
    const Rect r = rect();
    return {Vec3{r.x, r.y, 0}, Vec3{r.x, r.yMax(), 0}, Vec3{r.xMax(), r.yMax(), 0}, Vec3{r.xMax(), r.y, 0}};
}

std::array<Vec3, 4> RectTransform::worldCorners() const {
    std::array<Vec3, 4> corners = localCorners();
    for (Vec3& corner : corners) corner = TransformPoint(corner);
    return corners;
}

void RectTransform::RemoveListener(RectListener* listener) {
    std::erase(listeners_, listener);
}

Vec2 RectTransform::Reference() const {
    const RectTransform* up = parentRect();
    if (!up) return {};
    const Rect around = up->rect();
    // With a parent from -100 to 100, anchors 0 and 1 and pivot 0.25, the point is -100 + 200 *
    // 0.25 = -50.
    return around.min() + around.size() * (anchorMin_ + (anchorMax_ - anchorMin_) * pivot_);
}

void RectTransform::Settle() {
    const Vec2 place = Reference() + anchoredPosition_;
    if (place.x != localPosition_.x || place.y != localPosition_.y) {
        localPosition_.x = place.x;
        localPosition_.y = place.y;
        MarkMoved();
    }
    SettleSize();
}

void RectTransform::SettleSize() {
    const RectTransform* up = parentRect();
    const Vec2 size = up ? up->size_ * (anchorMax_ - anchorMin_) + sizeDelta_ : sizeDelta_;
    // Ends the descent through the tree: a child whose anchors coincide keeps its size, so its own
    // children aren't visited.
    if (Same(size, size_)) return;
    size_ = size;
    TellSizeChanged();
}

void RectTransform::TellSizeChanged() {
    // Children settle first, so listeners find them up to date. The loops use indexes because a
    // listener may add entries while they run.
    for (size_t i = 0; i < children().size(); ++i)
        if (RectTransform* child = From(children()[i])) child->Settle();
    for (size_t i = 0; i < listeners_.size(); ++i) listeners_[i]->RectChanged();
}

void RectTransform::LocalPlacementWritten() {
    // The local position is the given value here. Settle would overwrite it with the old anchored
    // position.
    anchoredPosition_ = localPosition_.xy() - Reference();
    SettleSize();
}

void RectTransform::ParentChanged() {
    Settle();
    CanvasGroup::NoteMoved(sceneObject());
}

void RectTransform::ChildrenChanged() {
    for (size_t i = 0; i < listeners_.size(); ++i) listeners_[i]->ChildListChanged();
    Canvas::NoteStructure(*this);
}

void RectTransform::OnEnable() {
    Watch(Watcher::Interface);
    if (RectTransform* up = parentRect())
        up->ChildrenChanged();
    else
        Canvas::NoteStructure(*this);
}
void RectTransform::OnDisable() {
    // Switching off changes the parent's child list just as switching on does, so the same notices
    // are sent.
    OnEnable();
}

}  // namespace engine
