#include "client/scene/gridtriggers/GridEventSystem.h"

#include "engine/math/Numbers.h"

namespace client {

void GridEventSystem::Awake() {
    for (Transform* child : transform().children())
        if (auto* trigger = child->GetComponent<LocalTrigger>()) Register(*trigger);
}

int GridEventSystem::GetIndex(const Vec3& position) const {
    auto square = [this](float place) { return ToInt(std::floor(place / float(CellSize))); };
    return WrapAdd(square(position.x), WrapMul(GridWidth, square(position.z)));
}

void GridEventSystem::Register(LocalTrigger& trigger) {
    GridDictionary[GetIndex(trigger.transform().position())].emplace_back(&trigger);
}

void GridEventSystem::Update() {
    TriggerContact* contact = NextContact();
    if (!contact || !contact->activeAndEnabled()) return;
    const int cell = GetIndex(contact->transform().position());
    if (cell != contact->mTouchingGrid) LeaveLast(*contact);
    const auto triggers = GridDictionary.find(cell);
    if (triggers == GridDictionary.end()) return;
    contact->mTouchingGrid = cell;
    if (!EnableTouching) return;
    for (const Ref<LocalTrigger>& trigger : ILocalTriggerList(triggers->second))
        if (trigger) trigger->OnTouching(*contact);
}

TriggerContact* GridEventSystem::NextContact() {
    std::erase_if(TriggerContacts, [](const Ref<TriggerContact>& contact) { return !contact; });
    if (TriggerContacts.empty()) return nullptr;
    if (TriggerContactInterator >= TriggerContacts.size()) TriggerContactInterator = 0;
    return TriggerContacts[TriggerContactInterator++].get();
}

void GridEventSystem::LeaveLast(TriggerContact& contact) {
    const auto triggers = GridDictionary.find(std::exchange(contact.mTouchingGrid, -1));
    if (triggers == GridDictionary.end()) return;
    for (const Ref<LocalTrigger>& trigger : ILocalTriggerList(triggers->second))
        if (trigger && trigger->WasEntered(contact)) trigger->OnLeave(contact);
}

void GridEventSystem::Clear() {
    for (const auto& [cell, triggers] : std::unordered_map(GridDictionary))
        for (const Ref<LocalTrigger>& trigger : triggers)
            if (trigger) trigger->OnExit();
}

}  // namespace client
