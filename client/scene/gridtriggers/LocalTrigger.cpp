#include "client/scene/gridtriggers/LocalTrigger.h"

#include "engine/core/Lists.h"

namespace client {

void TriggerContact::OnDisable() {
    mTouchingGrid = -1;
    for (const Ref<LocalTrigger>& trigger : std::exchange(entered_, {}))
        if (trigger && trigger->WasEntered(*this)) trigger->OnLeave(*this);
}

void LocalTrigger::Awake() {
    mTriggerID = ++s_TriggerID;
    SetEnabled(false);
}

bool LocalTrigger::CheckEnter(const TriggerContact& contact) const {
    return sceneObject().activeInHierarchy() &&
           Distance(contact.transform().position(), transform().position()) < contact.mContactRadius + mTriggerRadius;
}

void LocalTrigger::OnTouching(TriggerContact& contact) {
    const bool inside = CheckEnter(contact), entered = WasEntered(contact);
    if (inside && !entered) OnEnter(contact);
    if (inside) return OnTouchingSelf(contact);
    if (entered) OnLeave(contact);
}

void LocalTrigger::OnEnter(TriggerContact& contact) {
    ++mEnterCount;
    contact.mTouchingIDs.insert(mTriggerID);
    contact.entered_.emplace_back(this);
    SetEnabled(true);
}

void LocalTrigger::OnLeave(TriggerContact& contact) {
    mEnterCount = std::max(0, mEnterCount - 1);
    contact.mTouchingIDs.erase(mTriggerID);
    RemoveFirst(contact.entered_, Ref(this));
    SetEnabled(mEnterCount > 0);
}

void LocalTrigger::OnExit() {
    mEnterCount = 0;
    SetEnabled(false);
}

void LocalTriggerGroup::Awake() {
    LocalTrigger::Awake();
    for (Transform* child : transform().children())
        if (auto* trigger = child->GetComponent<LocalTrigger>()) mLocalTriggers.emplace_back(trigger);
}

void LocalTriggerGroup::OnTouchingSelf(TriggerContact& contact) {
    for (const Ref<LocalTrigger>& trigger : std::vector(mLocalTriggers))
        if (trigger) trigger->OnTouching(contact);
}

void LocalTriggerGroup::OnLeave(TriggerContact& contact) {
    LocalTrigger::OnLeave(contact);
    for (const Ref<LocalTrigger>& trigger : std::vector(mLocalTriggers))
        if (trigger && trigger->WasEntered(contact)) trigger->OnLeave(contact);
}

void LocalTriggerGroup::OnExit() {
    LocalTrigger::OnExit();
    for (const Ref<LocalTrigger>& trigger : std::vector(mLocalTriggers))
        if (trigger) trigger->OnExit();
}

}  // namespace client
