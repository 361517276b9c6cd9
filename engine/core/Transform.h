// The placement of an object, and its parent and children.
//
//     transform().SetParent(&hand.transform(), Placement::Local);   // keeps the local placement; World: the global one
//     Transform* blade = transform().Find("grip/blade");            // direct children at every step
//
// Angles are degrees. Children are owned by the scene; their order is the sibling order.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Siblings.h"
#include "engine/math/Matrix4.h"

namespace engine {

enum class Placement { World, Local };
BOOST_DESCRIBE_ENUM(Placement, World, Local)

class Transform : public Component {
public:
    Vec3 position() const { return localToWorld().position(); }
    void SetPosition(const Vec3& position);
    Quat rotation() const;
    void SetRotation(const Quat& rotation);
    Vec3 eulerAngles() const { return rotation().euler(); }
    void SetEulerAngles(const Vec3& degrees) { SetRotation(Quat::Euler(degrees)); }

    const Vec3& localPosition() const { return localPosition_; }
    void SetLocalPosition(const Vec3& position);
    const Quat& localRotation() const { return localRotation_; }
    void SetLocalRotation(const Quat& rotation);
    Vec3 localEulerAngles() const { return localRotation_.euler(); }
    void SetLocalEulerAngles(const Vec3& degrees) { SetLocalRotation(Quat::Euler(degrees)); }
    const Vec3& localScale() const { return localScale_; }
    void SetLocalScale(const Vec3& scale);
    // Sets all three at once, for code that poses many transforms. The rotation must be normalized.
    void SetLocal(const Vec3& position, const Quat& rotation, const Vec3& scale);
    // Sets all three values and the matrix that results from them; call it for parents first. A caller that poses all
    // children as well can pass false for `tellBelow`.
    void SetPosed(const Vec3& position, const Quat& rotation, const Vec3& scale, const Matrix4& localToWorld,
                  bool tellBelow = true);
    Vec3 lossyScale() const;  // the scale in the world; exact only without skew

    Vec3 forward() const { return rotation().forward(); }
    Vec3 right() const { return rotation().right(); }
    Vec3 up() const { return rotation().up(); }
    void SetForward(const Vec3& forward) { SetRotation(Quat::LookRotation(forward)); }

    const Matrix4& localToWorld() const {
        if (moved_) RefreshMatrix();
        return localToWorld_;
    }
    // Loads the members into the CPU cache, for code that is about to read or pose many transforms.
    void Prefetch() const {
        __builtin_prefetch(&localPosition_);
        __builtin_prefetch(&localToWorld_);
        __builtin_prefetch(&moved_);
    }
    Matrix4 worldToLocal() const { return localToWorld().inverse(); }
    // Directions are only rotated, points are also scaled and moved.
    Vec3 TransformDirection(const Vec3& local) const { return rotation() * local; }
    Vec3 TransformPoint(const Vec3& local) const { return localToWorld().Point(local); }
    Vec3 InverseTransformDirection(const Vec3& world) const { return rotation().inverse() * world; }
    Vec3 InverseTransformPoint(const Vec3& world) const { return worldToLocal().Point(world); }

    void Translate(const Vec3& offset, Placement space = Placement::Local);
    void Rotate(const Vec3& degrees, Placement space = Placement::Local);
    void RotateAround(const Vec3& point, const Vec3& axis, float degrees);
    void LookAt(const Vec3& point, const Vec3& up = Vec3::up);

    Transform* parent() const { return parent_; }
    // Makes this the last child of `parent`. If that activates or deactivates the object, the hooks run inside the
    // call.
    void SetParent(Transform* parent, Placement keep = Placement::World);
    Transform& root();
    bool IsChildOf(const Transform& other) const;  // also true for itself
    const std::vector<Transform*>& children() const { return children_.all(); }
    int childCount() const { return int(children_.count()); }
    Transform& Child(int index) const;  // throws OutOfRange
    // Returns the first match by name or "a/b" path, inactive children included; null if there is none.
    Transform* Find(std::string_view path) const;
    void DetachChildren();
    int siblingIndex() const;
    void SetSiblingIndex(int index);  // an index past the end makes it the last child
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(std::numeric_limits<int>::max()); }
    // Moves the given children to the front, in the given order. Each may be given only once. The other children keep
    // their order.
    void OrderChildren(std::span<Transform* const> first);

    // Whether something has chosen this object's position: its template, or code. Otherwise a RectTransform that
    // replaces this transform takes its default position. For a RectTransform that has replaced another transform, this
    // is the value of the transform before it.
    bool isPlaced() const { return placed_; }

    // Increases whenever the placement in the world may have changed since it was last read.
    uint32_t version() const { return version_; }

    // For modules that keep copies of placements: `TakeMoved` returns the watched transforms that moved since the last
    // call. The caller must read the matrix of each, otherwise it isn't notified of the next move.
    enum class Watcher : uint8_t { Physics = 1, Drawing = 2, Interface = 4 };
    void Watch(Watcher by) { watchers_ |= uint8_t(by); }
    static const std::vector<Ref<Transform>>& TakeMoved(Watcher by);  // valid until the next call
    // Stops notifications to a watcher that compares the version by itself, until Unmute.
    void Mute(Watcher by) { told_ |= uint8_t(by); }
    void Unmute(Watcher by) { told_ &= ~uint8_t(by); }

    BOOST_DESCRIBE_CLASS(Transform, (Component), (), (), (localPosition_, localRotation_, localScale_))

protected:
    // Derived kinds of transform use these to update their own values.
    virtual void LocalPlacementWritten() { placed_ = true; }
    virtual void ParentChanged() {}
    // Called when a child was added, removed or reordered anywhere below.
    virtual void ChildrenChanged() {
        if (parent_) parent_->ChildrenChanged();
    }
    void MarkMoved();

    Vec3 localPosition_, localScale_ = Vec3::one;
    Quat localRotation_;

private:
    friend class SceneObject;
    friend class World;
    friend class Scenes;
    friend class TreeBuilder;
    friend Siblings<Transform>;

    void RefreshMatrix() const;
    void TellMoved();
    void Detach();  // removes it from its parent's or scene's list
    void TakeOver(Transform& old);

    Transform* parent_ = nullptr;
    Siblings<Transform> children_;
    mutable Matrix4 localToWorld_;
    mutable bool moved_ = true;  // localToWorld_ is out of date, and so are the matrices of all descendants
    bool placed_ = false;
    uint32_t version_ = 0;
    uint32_t siblingPlace_ = 0;
    // bits of `Watcher`: the watchers that follow this transform, and those whose list of moved transforms already
    // contains it
    uint8_t watchers_ = 0, told_ = 0;
};

}  // namespace engine
