#include "engine/core/Renewal.h"

#include "engine/core/ClaimsByObject.h"
#include "engine/core/Twins.h"
#include "engine/core/World.h"

namespace engine {

Renewal::Renewal(SceneObject& copy, SceneObject& original) : name_(copy.name()) {
    Add(copy, original, -1);
}

// Records the object and its children as parts of the copy. Children that were added by hooks come after those of the
// template, and aren't recorded.
void Renewal::Add(SceneObject& object, SceneObject& original, int parent) {
    const int place = int(parts_.size()), children = original.transform().childCount();
    parts_.push_back({&object, &original, parent, object.transform().siblingIndex(), children});
    for (int i = 0; i < std::min(children, object.transform().childCount()); ++i)
        Add(object.transform().Child(i).sceneObject(), original.transform().Child(i).sceneObject(), place);
}

std::vector<Ref<SceneObject>> Renewal::Strangers() const {
    std::vector<Ref<SceneObject>> strangers;
    const auto isPart = [this](const SceneObject& object) {
        return std::any_of(parts_.begin(), parts_.end(), [&](const Part& each) { return each.object == Ref(&object); });
    };
    for (const Part& part : parts_)
        if (part.object && part.object->transform().childCount() != part.children)
            for (Transform* child : part.object->transform().children())
                if (!isPart(child->sceneObject())) strangers.emplace_back(&child->sceneObject());
    return strangers;
}

// Moves parts back below their parents and into their order, in case the last user moved them.
void Renewal::BringHome() const {
    for (const Part& part : parts_) {
        const Ref<SceneObject> home = part.parent < 0 ? nullptr : parts_[size_t(part.parent)].object;
        if (!home || !part.object) continue;
        Transform& place = part.object->transform();
        if (place.parent() != &home->transform()) place.SetParent(&home->transform(), Placement::Local);
        if (place.siblingIndex() != part.index) place.SetSiblingIndex(part.index);
    }
}

void Renewal::SwitchOff() const {
    for (const Part& part : parts_)
        if (part.object) TreeBuilder::DropAllClaims(*part.object);
    if (parts_[0].object) parts_[0].object->SetActive(false);
    BringHome();
    for (const Part& part : parts_)
        if (part.object) TreeBuilder::TurnOff(*part.object);
}

bool Renewal::IsWhole() const {
    size_t expected = 1;
    for (const Part& part : parts_) {
        if (!part.object || !part.original || part.original->transform().childCount() != part.children) return false;
        if (part.parent >= 0 && part.object->transform().parent() != &parts_[size_t(part.parent)].object->transform())
            return false;
        expected += size_t(part.children);
    }
    return parts_.size() == expected && !parts_[0].object->activeInHierarchy();
}

bool Renewal::Renew(TreeBuilder::BeginsAnew beginsAnew) const {
    for (const Part& part : parts_)
        if (part.object) TreeBuilder::RunEnds(*part.object);
    if (!IsWhole()) return false;
    TreeBuilder::CancelPlans(*parts_[0].object);
    // The code below runs no hooks, so nothing can change the tree any more.
    Twins twins;
    for (const Part& part : parts_) TreeBuilder::RenewComponents(*part.object, *part.original, beginsAnew, twins);
    for (const Part& part : parts_)
        for (const std::unique_ptr<Component>& component : part.object->components())
            if (component.get() != &part.object->transform()) twins.TurnReferences(*component);
    return true;
}

bool Renewal::PutInPlace() const {
    BringHome();
    if (!IsWhole()) return false;
    for (const Part& part : parts_) TreeBuilder::Restore(*part.object, *part.original);
    TreeBuilder::Rest(*parts_[0].object, name_);
    return true;
}

// ---- resetting one object of the copy

void TreeBuilder::DropAllClaims(SceneObject& object) {
    DropClaims(object);
    for (const std::unique_ptr<Component>& component : object.components_) DropClaims(*component);
}

// Disables the components that are still enabled: the call that deactivates the object may still be under way.
void TreeBuilder::TurnOff(SceneObject& object) {
    for (size_t i = 0; i < object.components_.size(); ++i)  // a hook may add or destroy components
        if (object.components_[i]->on_) World::current().TurnOff(*object.components_[i]);
}

void TreeBuilder::RunEnds(SceneObject& object) {
    // Searches for the next component from the beginning each time, since a hook may add or destroy components.
    for (;;) {
        const auto next = std::find_if(object.components_.begin(), object.components_.end(), [&](const auto& each) {
            return each->hasSequences_ || (each->awake_ && each.get() != object.transform_);
        });
        if (next == object.components_.end()) return;
        const Ref<Component> component = next->get();
        if (component->on_) World::current().TurnOff(*component);  // a hook has enabled it again
        if (component && component.get() != object.transform_) World::current().RunDestroyHook(*component);
        if (component && std::exchange(component->hasSequences_, false)) SequenceRunner::StopTiedTo(*component);
    }
}

// Cancels delayed calls and destructions, which would otherwise hit the object in its next use.
void TreeBuilder::CancelPlans(SceneObject& root) {
    const auto isInside = [&](Object* object) {
        if (const auto* component = dynamic_cast<Component*>(object)) object = component->sceneObject_;
        const auto* place = dynamic_cast<SceneObject*>(object);
        return place && place->transform_->IsChildOf(*root.transform_);
    };
    // Only empties the entries: World may be iterating its lists of delayed calls and destructions right now.
    World& world = World::current();
    for (World::DelayedCall& call : world.delayedCalls_)
        if (isInside(call.component.get())) call.component = nullptr;
    for (World::DelayedDestruction& each : world.destructions_)
        if (isInside(each.object.get())) each.object = nullptr;
}

void TreeBuilder::Restore(SceneObject& object, const SceneObject& original) {
    DropAllClaims(object);
    for (size_t i = 0; i < std::min(object.components_.size(), original.components_.size()); ++i)
        object.components_[i]->enabled_ = original.components_[i]->enabled_;
    object.name_ = original.name_;
    object.tag_ = original.tag_;
    object.layer_ = original.layer_;
    object.activeSelf_ = original.activeSelf_;
    Transform& place = *object.transform_;
    const Transform& from = *original.transform_;
    // whether the copy has another kind of transform, such as a RectTransform that was added to it
    const bool isRicher = place.type_ != from.type_;
    const bool isPlain = place.type_ == &TypeOf<Transform>();
    if (isPlain || (isRicher && place.placed_)) {
        place.SetLocal(from.localPosition_, from.localRotation_, from.localScale_);
        if (isPlain) place.placed_ = from.placed_;
        return;
    }
    const std::unique_ptr<Component> fresh = isRicher ? object.MakeComponent(*place.type_) : nullptr;
    const Component* like = fresh ? fresh.get() : &from;
    place.type_->Copy(dynamic_cast<void*>(&place), dynamic_cast<const void*>(like));
    SetPlacement(place, from.localPosition_, from.localRotation_, from.localScale_, false);
    place.ParentChanged();
    place.MarkMoved();
}

void TreeBuilder::Rest(SceneObject& copy, const std::string& name) {
    copy.name_ = name;
    copy.activeSelf_ = false;
}

void TreeBuilder::RenewComponents(SceneObject& object, const SceneObject& original, BeginsAnew beginsAnew,
                                  Twins& twins) {
    static std::vector<std::unique_ptr<Component>> old;  // static to keep its capacity
    auto& components = object.components_;
    old.assign(std::move_iterator(components.begin()), std::move_iterator(components.end()));
    components.clear();
    World& world = World::current();
    for (size_t i = 0; i < original.components_.size(); ++i) {
        const Component& from = *original.components_[i];
        const auto isKept = [&](const std::unique_ptr<Component>& each) {
            return each && (&from == original.transform_ ? each.get() == object.transform_
                                                         : each->type_ == from.type_ && beginsAnew(*each, from));
        };
        // Usually the copy's component has the same index as the original's.
        auto kept = i < old.size() && isKept(old[i]) ? old.begin() + ptrdiff_t(i)
                                                     : std::find_if(old.begin(), old.end(), isKept);
        if (kept == old.end())
            AddComponent(object, *from.type_);
        else
            components.push_back(std::move(*kept));
        Component& present = *components.back();
        twins.Add(from, present);
        if (&present == object.transform_) continue;
        from.type_->Copy(dynamic_cast<void*>(&present), dynamic_cast<const void*>(&from));
        present.enabled_ = from.enabled_;
    }
    twins.Add(original, object);
    for (std::unique_ptr<Component>& gone : old) {
        if (!gone) continue;
        for (HookList& hooks : world.hooks_) hooks.Remove(*gone);
        gone->EndLife();
        world.graveyard_.push_back(std::move(gone));  // one of its functions may still be running
    }
    old.clear();
}

}  // namespace engine
