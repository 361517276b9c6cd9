/*
 * Copies object trees and data assets. A tree is copied in passes: Copier first makes all objects
 * and components and notes each pair of original and copy in Twins, then the later passes use
 * these pairs to undo claimed values and to redirect references. CopyTree then sets name, state
 * and placement, and finishes the builder last.
 */
#include "engine/core/Instantiate.h"

#include "engine/core/ClaimsByObject.h"
#include "engine/core/MainThread.h"
#include "engine/core/Scene.h"
#include "engine/core/TreeBuilder.h"
#include "engine/core/Twins.h"

namespace engine {
namespace {

class Copier {
public:
    explicit Copier(TreeBuilder& builder) : builder_(builder) {}

    SceneObject& Copy(const SceneObject& from, Transform* parent) {
        SceneObject& to = builder_.AddObject(from.name(), parent, from.transform().type());
        builder_.Describe(to, from.tag(), from.layer(), from.activeSelf());
        const Transform& place = from.transform();
        TreeBuilder::SetPlacement(to.transform(), place.localPosition(), place.localRotation(), place.localScale(),
                                  place.isPlaced());
        twins_.Add(from, to);
        // The new object already has its transform, so that one is filled in instead of adding a
        // second.
        for (const std::unique_ptr<Component>& component : from.components())
            CopyComponent(*component,
                          component.get() == &place ? to.transform() : builder_.AddComponent(to, component->type()));
        // Set by the outermost call alone, before any child is visited.
        if (!top_) top_ = &to;
        // Leaves out the copy itself, which may have been placed below its own original.
        for (Transform* child : place.children())
            if (&child->sceneObject() != top_) Copy(child->sceneObject(), &to.transform());
        return to;
    }

    // Gives the copy the unclaimed values. If a FieldClaim holds a mask at 0 whose own value is 5,
    // the fields were copied with 0, and the copy, which nobody claims, would keep it; this pass
    // writes 5.
    void LeaveClaims() const {
        for (const CopyWithoutClaims& way : WaysToCopyUnclaimed()) way(twins_);
    }

    // Needs the complete tree, since a component may refer to a part that is copied after it.
    void TurnReferences() {
        for (Component* component : components_) twins_.TurnReferences(*component);
    }

private:
    void CopyComponent(const Component& from, Component& to) {
        // The cast to void* yields the address of the complete object, which the untyped copy
        // function works on.
        from.type().Copy(dynamic_cast<void*>(&to), dynamic_cast<const void*>(&from));
        TreeBuilder::SetEnabled(to, from.enabled());
        twins_.Add(from, to);
        components_.push_back(&to);
    }

    TreeBuilder& builder_;
    const SceneObject* top_ = nullptr;  // the root of the copy
    Twins twins_;
    std::vector<Component*> components_;
};

}  // namespace

SceneObject& TreeBuilder::AddCopy(const SceneObject& original, Transform* parent) {
    Copier copier(*this);
    SceneObject& copy = copier.Copy(original, parent);
    if (!original.isTemplate()) copier.LeaveClaims();
    copier.TurnReferences();
    return copy;
}

// Copies the object with everything below it. `component` points at a component of the original, and afterwards at its
// counterpart in the copy, which is looked up before any hook can change the copy.
static SceneObject& CopyTree(const SceneObject& original, const Placing& placing, const Component** component) {
    AssertMainThread();
    // Checked before the builder is made, so that a failure leaves nothing half built.
    if (placing.parent && !placing.parent->alive())
        throw MissingObject(fmt::format("\"{}\" can't be copied below a destroyed parent", original.name()));
    TreeBuilder builder(placing.parent ? placing.parent->sceneObject().scene() : &Scenes::active(), placing.parent);
    SceneObject& copy = builder.AddCopy(original, nullptr);
    copy.SetName(original.name() + "(Clone)");
    if (placing.inactive) TreeBuilder::SetActive(copy, false);
    Transform& place = copy.transform();
    if (placing.parent && placing.keep == Placement::World) {
        // The copied local values are reinterpreted as world values: a local position of (1, 0, 0)
        // becomes the world position (1, 0, 0), wherever the parent is.
        place.SetPosition(place.localPosition());
        place.SetRotation(place.localRotation());
        const Vec3 below = placing.parent->lossyScale();
        Vec3 scale = place.localScale();
        // Dividing by the parent's scale keeps the size in the world: scale 2 below a parent of
        // scale 4 becomes 0.5.
        for (int axis = 0; axis < 3; ++axis)  // below a parent of scale 0 the scale stays as it is
            if (below[axis] != 0) scale[axis] /= below[axis];
        place.SetLocalScale(scale);
    }
    if (placing.position) place.SetPosition(*placing.position);
    if (placing.rotation) place.SetRotation(*placing.rotation);
    if (component) {
        // Relies on the copy holding its components in the same order as the original, so that the
        // index found in one serves for the other.
        auto at = std::find_if(original.components().begin(), original.components().end(),
                               [&](auto& each) { return each.get() == *component; });
        *component = copy.components()[size_t(at - original.components().begin())].get();
    }
    // Must stay last: the hooks then find the final name, placement and active state.
    builder.Finish();
    return copy;
}

SceneObject& Instantiate(const SceneObject& original, const Placing& placing) {
    return CopyTree(original, placing, nullptr);
}

Component& Instantiate(const Component& original, const Placing& placing) {
    const Component* component = &original;
    CopyTree(original.sceneObject(), placing, &component);
    // The pointer now leads to the copy, which isn't const; the original is never handed out this
    // way.
    return const_cast<Component&>(*component);
}

Strong<Asset> Instantiate(const Asset& original) {
    const Type& type = Type::Of(original);
    if (!type.make) throw InvalidOperation(fmt::format("{} can't be copied", type.fullName));
    void* copy = type.make();
    // `make` returns an untyped address, and the Asset part may lie elsewhere in the object, so
    // Upcast converts it. The field copy below needs the unconverted address.
    Strong<Asset> asset(static_cast<Asset*>(type.Upcast(copy, TypeOf<Asset>())));
    type.Copy(copy, dynamic_cast<const void*>(&original));
    asset->SetName(original.name() + "(Clone)");
    return asset;
}

}  // namespace engine
