#include "engine/core/Transform.h"

#include <bit>

#include "engine/core/Errors.h"
#include "engine/core/Scene.h"
#include "engine/core/TransformClaim.h"

namespace engine {

// ---- placement

static std::array<std::vector<Ref<Transform>>, 3> movedLists, takenLists;

// Each watcher has two lists that take turns, so that nothing is allocated.
const std::vector<Ref<Transform>>& Transform::TakeMoved(Watcher by) {
    const size_t which = size_t(std::countr_zero(uint8_t(by)));
    takenLists[which].clear();
    takenLists[which].swap(movedLists[which]);
    for (const Ref<Transform>& moved : takenLists[which])
        if (moved) moved->told_ &= ~uint8_t(by);
    return takenLists[which];
}

static void Enter(Transform& moved, uint8_t untold, uint8_t& told) {
    if (!untold) return;
    for (size_t which = 0; which < movedLists.size(); ++which)
        if (untold >> which & 1) movedLists[which].push_back(&moved);
    told |= untold;
}

void Transform::TellMoved() {
    ++version_;
    Enter(*this, watchers_ & ~told_, told_);
}

// Marks the matrices of this transform and all below it as out of date, and notifies the watchers. The UI is notified
// only of the topmost transform that moves, even if its matrix was out of date already: it checks the objects below by
// itself, and often needs no matrix for that.
void Transform::MarkMoved() {
    constexpr auto hearsOfTop = uint8_t(Watcher::Interface);
    const auto mark = [](const auto& markBelow, Transform& each, uint8_t served) -> void {
        each.moved_ = true;
        ++each.version_;
        Enter(each, each.watchers_ & ~each.told_ & ~served, each.told_);
        for (Transform* child : each.children())
            if (!child->moved_) markBelow(markBelow, *child, served | (each.watchers_ & hearsOfTop));
    };
    if (!moved_) return mark(mark, *this, 0);
    ++version_;
    Enter(*this, watchers_ & hearsOfTop & ~told_, told_);
}

void Transform::RefreshMatrix() const {
    localToWorld_ = parent_ ? parent_->localToWorld().Child(localPosition_, localRotation_, localScale_)
                            : Matrix4::TRS(localPosition_, localRotation_, localScale_);
    moved_ = false;
}

Quat Transform::rotation() const {
    return parent_ ? parent_->rotation() * localRotation_ : localRotation_;
}

Vec3 Transform::lossyScale() const {
    return parent_ ? parent_->lossyScale() * localScale_ : localScale_;
}

void Transform::SetPosition(const Vec3& position) {
    SetLocalPosition(parent_ ? parent_->InverseTransformPoint(position) : position);
}

void Transform::SetRotation(const Quat& rotation) {
    SetLocalRotation(parent_ ? parent_->rotation().inverse() * rotation : rotation);
}

void Transform::SetLocalPosition(const Vec3& position) {
    localPosition_ = position;
    MarkMoved();
    LocalPlacementWritten();
}

void Transform::SetLocalRotation(const Quat& rotation) {
    localRotation_ = rotation.normalized();
    MarkMoved();
}

void Transform::SetLocalScale(const Vec3& scale) {
    if (!ScaleClaim::Keeps(*this, scale)) TreeBuilder::SetScale(*this, scale);
}

void Transform::SetLocal(const Vec3& position, const Quat& rotation, const Vec3& scale) {
    localPosition_ = position;
    localRotation_ = rotation;
    localScale_ = scale;
    MarkMoved();
    LocalPlacementWritten();
}

void Transform::SetPosed(const Vec3& position, const Quat& rotation, const Vec3& scale, const Matrix4& localToWorld,
                         bool tellBelow) {
    localPosition_ = position;
    localRotation_ = rotation;
    localScale_ = scale;
    if (tellBelow)
        MarkMoved();
    else
        TellMoved();
    localToWorld_ = localToWorld;
    moved_ = false;
    LocalPlacementWritten();
}

void Transform::Translate(const Vec3& offset, Placement space) {
    SetPosition(position() + (space == Placement::Local ? TransformDirection(offset) : offset));
}

void Transform::Rotate(const Vec3& degrees, Placement space) {
    Quat turn = Quat::Euler(degrees);
    if (space == Placement::Local)
        SetLocalRotation(localRotation_ * turn);
    else
        SetRotation(turn * rotation());
}

void Transform::RotateAround(const Vec3& point, const Vec3& axis, float degrees) {
    Quat turn = Quat::AngleAxis(degrees, axis);
    Quat turned = turn * rotation();
    SetPosition(point + turn * (position() - point));
    SetRotation(turned);
}

void Transform::LookAt(const Vec3& point, const Vec3& up) {
    Vec3 direction = point - position();
    if (direction.sqrLength() > 0) SetRotation(Quat::LookRotation(direction, up));
}

// ---- hierarchy

Transform& Transform::root() {
    return parent_ ? parent_->root() : *this;
}

bool Transform::IsChildOf(const Transform& other) const {
    for (const Transform* at = this; at; at = at->parent_)
        if (at == &other) return true;
    return false;
}

void Transform::Detach() {
    SceneObject& object = sceneObject();
    if (parent_)
        parent_->children_.Remove(*this);
    else if (object.scene_)
        object.scene_->roots_.Remove(object);
    parent_ = nullptr;
}

void Transform::SetParent(Transform* parent, Placement keep) {
    if (parent == parent_) return;
    sceneObject().CheckAlive();
    if (parent) parent->sceneObject().CheckAlive();
    if (parent && parent->IsChildOf(*this))
        throw BadArgument(fmt::format("\"{}\" can't become a child of its own child \"{}\"", name(), parent->name()));
    struct Place {
        Vec3 position, scale;
        Quat rotation;
    };
    const Place last = keep == Placement::World ? Place{position(), lossyScale(), rotation()} : Place();
    SceneObject& object = sceneObject();
    Transform* const before = parent_;
    Detach();
    parent_ = parent;
    Scene* scene = parent ? parent->sceneObject().scene_ : object.scene_ ? object.scene_ : &Scenes::active();
    bool isTemplate = parent && parent->sceneObject().template_;
    if (parent)
        parent->children_.Add(*this);
    else
        scene->roots_.Add(object);
    // if neither the scene nor the template has changed, the objects below have the right values already
    if (object.scene_ != scene || object.template_ != isTemplate)
        object.ForEachInTree([&](SceneObject& each) {
            each.scene_ = scene;
            each.template_ = isTemplate;
        });
    moved_ = false;  // makes MarkMoved visit all descendants
    MarkMoved();
    if (keep == Placement::World) {
        Vec3 parentScale = parent ? parent->lossyScale() : Vec3::one;
        for (int axis = 0; axis < 3; ++axis)  // below a parent of scale 0 the scale stays as it is
            if (parentScale[axis] != 0) localScale_[axis] = last.scale[axis] / parentScale[axis];
        SetPosition(last.position);
        SetRotation(last.rotation);
    }
    ParentChanged();
    if (before) before->ChildrenChanged();
    if (parent) parent->ChildrenChanged();
    object.RefreshActive();
}

Transform& Transform::Child(int index) const {
    if (index < 0 || index >= childCount())
        throw OutOfRange(fmt::format("\"{}\" has {} children, but no child {}", name(), childCount(), index));
    return *children()[size_t(index)];
}

Transform* Transform::Find(std::string_view path) const {
    size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    for (Transform* child : children())
        if (child->name() == first)
            if (Transform* found = slash == path.npos ? child : child->Find(path.substr(slash + 1))) return found;
    return nullptr;
}

void Transform::DetachChildren() {
    for (const Ref<Transform>& child : std::vector<Ref<Transform>>(children().begin(), children().end()))
        if (child && child->parent_ == this) child->SetParent(nullptr);
}

int Transform::siblingIndex() const {
    SceneObject& object = sceneObject();
    if (parent_) return int(parent_->children_.IndexOf(*this));
    return object.scene_ ? int(object.scene_->roots_.IndexOf(object)) : 0;
}

void Transform::SetSiblingIndex(int index) {
    SceneObject& object = sceneObject();
    if (parent_)
        parent_->children_.Move(*this, index);
    else if (object.scene_)
        object.scene_->roots_.Move(object, index);
    if (parent_) parent_->ChildrenChanged();
}

void Transform::OrderChildren(std::span<Transform* const> first) {
    for (const Transform* each : first)
        if (each->parent_ != this) throw BadArgument(fmt::format("\"{}\" is no child of \"{}\"", each->name(), name()));
    if (children_.PutFirst(first)) ChildrenChanged();
}

void Transform::TakeOver(Transform& old) {
    localPosition_ = old.localPosition_;
    localRotation_ = old.localRotation_;
    localScale_ = old.localScale_;
    parent_ = std::exchange(old.parent_, nullptr);
    children_ = std::exchange(old.children_, {});
    for (Transform* child : children()) child->parent_ = this;
    if (parent_) parent_->children_.Replace(old, *this);
    watchers_ = old.watchers_;
    placed_ = old.placed_;
    moved_ = false;
    MarkMoved();
    // An object that was never placed gets the default placement of the new kind of transform.
    placed_ ? LocalPlacementWritten() : ParentChanged();
    for (size_t i = 0; i < children().size(); ++i) children()[i]->ParentChanged();
}

}  // namespace engine
