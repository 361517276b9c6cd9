/*
 * Ties a component to its scene object, the current world and the claims on its enabled switch.
 * SetEnabled asks the shared claims first, and a claim whose start or end changes the value calls
 * SetEnabled back to apply it. Delayed calls wait in a list of the world. Several methods accept a
 * component without an object, but transform() needs one.
 */
#include "engine/core/Component.h"

#include "engine/core/ClaimsByObject.h"
#include "engine/core/Errors.h"
#include "engine/core/Time.h"
#include "engine/core/TreeBuilder.h"
#include "engine/core/World.h"

namespace engine {

Component::~Component() = default;

Transform& Component::transform() const {
    return sceneObject_->transform();
}

const std::string& Component::name() const {
    return sceneObject_ ? sceneObject_->name() : Object::name();
}

void Component::SetName(std::string name) {
    if (sceneObject_) sceneObject_->SetName(std::move(name));
}

std::string Component::Describe() const {
    return fmt::format("{} on \"{}\"", type_ ? type_->shortName : "component", name());
}

static auto& claimedSwitches() {
    // Never destroyed: the constructor stores its own address in WaysToCopyUnclaimed, and a claim
    // may end late in the program.
    static auto* claims = new SetterClaims(&Component::SetEnabled, &TreeBuilder::SetEnabled);
    return *claims;
}
void ClaimSwitch(Claim<bool>& claim, Component& component, bool enabled) {
    // The current value counts only for the first claim, as the one to return to.
    claimedSwitches().Set(claim, component, enabled, component.enabled());
}
void DropClaims(Component& component) {
    claimedSwitches().Drop(component);
}

void Component::SetEnabled(bool enabled) {
    // Keeps must come first. If a claim holds false and SetEnabled(false) is called, both values
    // match, yet the call must still be stored, or the end of the claim would restore true.
    if (claimedSwitches().Keeps(*this, enabled) || enabled_ == enabled) return;
    enabled_ = enabled;
    if (alive() && sceneObject_) World::current().Refresh(*this);
}

bool Component::activeAndEnabled() const {
    return enabled_ && alive() && sceneObject_ && sceneObject_->activeInHierarchy();
}

SequenceHandle Component::StartSequence(Sequence sequence) {
    if (alive() && sceneObject_ && sceneObject_->activeInHierarchy())
        return SequenceTask::Start(std::move(sequence), this);
    LogError("a sequence can't start: {} is inactive", Describe());
    // Fetched before the move empties `sequence`; the inner block then destroys the sequence
    // before the caller gets its handle.
    auto refused = SequenceTask::Of(sequence);
    {
        Sequence dropped = std::move(sequence);
    }
    return SequenceHandle(refused);
}

void Component::StopAllSequences() {
    if (hasSequences_) SequenceRunner::StopRunBy(*this);
}

void Component::Invoke(const std::string& operation, float seconds) {
    InvokeRepeating(operation, seconds, -1);
}

void Component::InvokeRepeating(const std::string& operation, float seconds, float interval) {
    // Fails here, at the caller, rather than when the call is due.
    if (!type().FindOperation(operation, size_t(0)))
        throw BadArgument(fmt::format("{} has no operation \"{}\" without arguments", type().fullName, operation));
    World::current().delayedCalls_.push_back({this, operation, Time::exactTime() + seconds, interval});
}

void Component::CancelInvoke(const std::string& operation) {
    // Entries are emptied, not erased, so the list keeps its length even if a delayed call cancels
    // others.
    for (auto& call : World::current().delayedCalls_)
        if (call.component.get() == this && (operation.empty() || call.operation == operation))
            call.component = nullptr;
}

}  // namespace engine
