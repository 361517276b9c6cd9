// Where an object stands, and who its parent and children are.
//
//     transform().SetParent(&hand.transform(), Placement::Local);   // keeps the local numbers; World keeps the place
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
    // All at once, for who poses many. The rotation has to be of length 1.
    void SetLocal(const Vec3& position, const Quat& rotation, const Vec3& scale);
    // And with the matrix that follows from it, parents first. Who poses all children, too, needn't tell those below.
    void SetPosed(const Vec3& position, const Quat& rotation, const Vec3& scale, const Matrix4& localToWorld,
                  bool tellBelow = true);
    Vec3 lossyScale() const;  // in the world; exact without skew

    Vec3 forward() const { return rotation().forward(); }
    Vec3 right() const { return rotation().right(); }
    Vec3 up() const { return rotation().up(); }
    void SetForward(const Vec3& forward) { SetRotation(Quat::LookRotation(forward)); }

    const Matrix4& localToWorld() const {
        if (moved_) RefreshMatrix();
        return localToWorld_;
    }
    // For who is about to read or pose many.
    void Prefetch() const {
        __builtin_prefetch(&localPosition_);
        __builtin_prefetch(&localToWorld_);
        __builtin_prefetch(&moved_);
    }
    Matrix4 worldToLocal() const { return localToWorld().inverse(); }
    // A direction is only turned, a point scaled and moved as well.
    Vec3 TransformDirection(const Vec3& local) const { return rotation() * local; }
    Vec3 TransformPoint(const Vec3& local) const { return localToWorld().Point(local); }
    Vec3 InverseTransformDirection(const Vec3& world) const { return rotation().inverse() * world; }
    Vec3 InverseTransformPoint(const Vec3& world) const { return worldToLocal().Point(world); }

    void Translate(const Vec3& offset, Placement space = Placement::Local);
    void Rotate(const Vec3& degrees, Placement space = Placement::Local);
    void RotateAround(const Vec3& point, const Vec3& axis, float degrees);
    void LookAt(const Vec3& point, const Vec3& up = Vec3::up);

    Transform* parent() const { return parent_; }
    // Hooks that follow from active or inactive parents run inside the call. The new child comes last.
    void SetParent(Transform* parent, Placement keep = Placement::World);
    Transform& root();
    bool IsChildOf(const Transform& other) const;  // or the same
    const std::vector<Transform*>& children() const { return children_.all(); }
    int childCount() const { return int(children_.count()); }
    Transform& Child(int index) const;  // past the end throws
    // By name or "a/b" path, inactive ones included, first match; none when absent.
    Transform* Find(std::string_view path) const;
    void DetachChildren();
    int siblingIndex() const;
    void SetSiblingIndex(int index);  // past the end means last
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(std::numeric_limits<int>::max()); }
    // Puts some of its children first, in this order, each once; the others follow as they were.
    void OrderChildren(std::span<Transform* const> first);

    // Grows whenever the place in the world may have changed since it was last read.
    uint32_t version() const { return version_; }

    // For rooms that keep a copy of places: `TakeMoved` gives the watched transforms that moved since the last call.
    // Who takes one must read its matrix, else it isn't told of the next move.
    enum class Watcher : uint8_t { Physics = 1, Drawing = 2, Interface = 4 };
    void Watch(Watcher by) { watchers_ |= uint8_t(by); }
    static const std::vector<Ref<Transform>>& TakeMoved(Watcher by);  // good until the next call
    // Who looks at the version himself isn't told of this one, as long as he likes.
    void Mute(Watcher by) { told_ |= uint8_t(by); }
    void Unmute(Watcher by) { told_ &= ~uint8_t(by); }

    BOOST_DESCRIBE_CLASS(Transform, (Component), (), (), (localPosition_, localRotation_, localScale_))

protected:
    // Richer kinds keep their own numbers in step.
    virtual void LocalPlacementWritten() {}
    virtual void ParentChanged() {}
    // Somewhere below: a child came, went or took another place.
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
    void Detach();  // out of the parent's or scene's list
    void TakeOver(Transform& old);

    Transform* parent_ = nullptr;
    Siblings<Transform> children_;
    mutable Matrix4 localToWorld_;
    mutable bool moved_ = true;  // localToWorld_ is out of date, here and below
    uint32_t version_ = 0;
    uint32_t siblingPlace_ = 0;
    uint8_t watchers_ = 0, told_ = 0;  // told_: it stands in their lists
};

}  // namespace engine
