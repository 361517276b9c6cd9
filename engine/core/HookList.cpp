/*
 * Keeps the components in groups sorted by order number, each with two parallel arrays. A
 * component remembers its index in them, so switching or removing it needs no search within the
 * group. Indices change only in Compact, which therefore must not run while a Run is going through
 * the group.
 */
#include "engine/core/HookList.h"

#include "engine/core/FrameCosts.h"
#include "engine/core/Log.h"
#include "engine/core/Type.h"

namespace engine {

// Groups are held by pointer, so a reference to one stays valid when a hook adds a group of a new
// order and the vector moves its elements.
HookList::Group& HookList::GroupOf(int order) {
    auto place = std::lower_bound(groups_.begin(), groups_.end(), order,
                                  [](auto& group, int value) { return group->order < value; });
    if (place == groups_.end() || (*place)->order != order)
        place = groups_.insert(place, std::make_unique<Group>(Group{order, {}, {}}));
    return **place;
}

// The new slot is null in `on`, so the hook isn't called until Set switches the component on.
void HookList::Place(Component& component) {
    if (!(component.type().hooks & (1 << index_))) return;
    Group& group = GroupOf(component.type().order);
    component.places_[size_t(index_)] = int32_t(group.on.size());
    group.on.push_back(nullptr);
    group.placed.push_back(&component);
}

void HookList::Set(Component& component, bool on) {
    int32_t place = component.places_[size_t(index_)];
    if (place >= 0) GroupOf(component.type().order).on[size_t(place)] = on ? &component : nullptr;
}

void HookList::Remove(Component& component) {
    int32_t place = std::exchange(component.places_[size_t(index_)], -1);
    if (place < 0) return;
    Group& group = GroupOf(component.type().order);
    group.on[size_t(place)] = group.placed[size_t(place)] = nullptr;
    // Closes gaps once more than half of the slots are empty: of 5 slots, at the third removal.
    // During a run this is left to Run.
    if (++group.gone > group.placed.size() / 2 && running_ == 0) Compact(group);
}

void HookList::Compact(Group& group) {
    size_t kept = 0;
    for (size_t i = 0; i < group.placed.size(); ++i) {
        if (!group.placed[i]) continue;
        group.placed[i]->places_[size_t(index_)] = int32_t(kept);
        group.on[kept] = group.on[i];
        group.placed[kept++] = group.placed[i];
    }
    group.on.resize(kept);
    group.placed.resize(kept);
    group.gone = 0;
}

template <void (Component::*hook)()>
void HookList::Run(const char* what) {
    ++running_;
    // Finds the next group by its order number, not by index: a hook may add the first component of a new order.
    int64_t lastOrder = std::numeric_limits<int64_t>::min();
    for (;;) {
        auto next = std::find_if(groups_.begin(), groups_.end(), [&](auto& group) { return group->order > lastOrder; });
        if (next == groups_.end()) break;
        Group& group = **next;
        lastOrder = group.order;
        size_t i = 0;
        // The arrays may be reallocated by a hook that adds components, hence access by index.
        const size_t count = group.on.size();  // components added meanwhile wait for the next frame
        while (i < count) {
            try {
                // The loop is inside the try block, so the block is entered again only after an
                // error; `i` then still names the component that threw.
                for (; i < count; ++i) {
                    Component* component = group.on[i];
                    if (component) FrameCosts::Measure(what, component, [=] { (component->*hook)(); });
                }
            } catch (const std::exception& e) {
                Component* component = group.placed[i];
                LogException(
                    e, fmt::format("{} of {}", what, component ? component->Describe() : "a destroyed component"));
                ++i;
            }
        }
        // In a nested run of the same list `running_` is above 1, and the outer loop still needs
        // its indices.
        if (running_ == 1 && group.gone > group.placed.size() / 2) Compact(group);
    }
    --running_;
}

template void HookList::Run<&Component::FixedUpdate>(const char* what);
template void HookList::Run<&Component::Update>(const char* what);
template void HookList::Run<&Component::LateUpdate>(const char* what);

}  // namespace engine
