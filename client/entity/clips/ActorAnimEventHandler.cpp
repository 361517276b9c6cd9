#include "client/entity/clips/ActorAnimEventHandler.h"

#include "client/entity/creature/Creature.h"
#include "engine/animation/Animator.h"
#include "engine/core/Lists.h"

namespace client {

static Creature& CreatureOf(const CreaturePtr& pointer) {
    return dynamic_cast<Creature&>(*pointer.rawObject());
}

// ---- undoing events when their animation state ends

static bool Tells(const RuntimeAnimatorController& controller, const AnimatorState& state, const Asset& event) {
    const auto tells = [&](const Strong<AnimationClip>& original) {
        const AnimationClip* clip = original ? controller.ClipFor(original.get()) : nullptr;
        return clip && std::ranges::any_of(clip->events, [&](auto& each) { return each.asset.get() == &event; });
    };
    return tells(state.clip) || std::ranges::any_of(state.blend, tells, &BlendChild::clip);
}

ActorAnimEventHandler::Done ActorAnimEventHandler::Now(ActorAnimEventScriptableObjectBase& event) const {
    const Animator* animator = GetComponent<Animator>();
    // Clips that a cut-scene or `Animator::Mix` plays directly, without animator states, don't end with a state: their
    // events are undone in OnClipEnd.
    if (!animator || ClipPlayer() != animator) return {&event, ClipPlayer(), {}, {}};
    AnimatorController* controller = animator->controller()->base();
    for (int layer = 0; layer < animator->layerCount(); ++layer)
        for (const AnimatorStateInfo& state : {animator->GetNextState(layer), animator->GetCurrentState(layer)}) {
            const auto& flat = controller->Flat()[size_t(layer)];
            const int index = state.fullPathHash != 0 ? flat.Find(state.fullPathHash) : -1;
            if (index >= 0 && Tells(*animator->controller(), *flat.states[size_t(index)].data, event))
                return {&event, animator, layer, state};
        }
    // No layer plays the event's state any more. A layer that doesn't exist marks the event as ended.
    return {&event, animator, animator->layerCount(), {}};
}

// Returns whether the animation state that triggered the event is still playing. A restart of the state counts as its
// end.
bool ActorAnimEventHandler::Lasts(const Done& done) const {
    const Animator* animator = GetComponent<Animator>();
    if (!done.layer) return true;
    if (!animator || *done.layer >= animator->layerCount()) return false;
    const auto goesOn = [&](const AnimatorStateInfo& now) {
        return now.fullPathHash == done.state.fullPathHash && now.normalizedTime >= done.state.normalizedTime;
    };
    return goesOn(animator->GetCurrentState(*done.layer)) || goesOn(animator->GetNextState(*done.layer));
}

void ActorAnimEventHandler::UndoWhatIsOver(const std::function<bool(const Done&)>& lasts) {
    const auto over = std::ranges::stable_partition(done_, lasts);
    if (over.empty()) return;
    const std::vector<Done> undone(over.begin(), over.end());
    done_.erase(over.begin(), over.end());
    if (!m_Creature->IsVaild()) return;
    Creature& creature = CreatureOf(*m_Creature);
    for (const Done& each : undone) each.event->Undo(creature);
    for (const Done& each : std::vector(done_)) each.event->Renew(creature);
}

void ActorAnimEventHandler::LateUpdate() {
    if (!done_.empty()) UndoWhatIsOver([this](const Done& each) { return Lasts(each); });
}
void ActorAnimEventHandler::OnClipEnd(const void* player) {
    UndoWhatIsOver([player](const Done& each) { return each.player != player; });
}
void ActorAnimEventHandler::OnDestroy() {
    UndoWhatIsOver([](const Done&) { return false; });
}

// ---- receiving events

Creature* ActorAnimEventHandler::FindCreature() {
    if (m_Creature->IsVaild()) return &CreatureOf(*m_Creature);
    auto* found = sceneObject().GetComponentInParent<Creature>(true);
    if (found) m_Creature = found->creaturePtr();
    return found;
}

void ActorAnimEventHandler::OnActorAnimEvent(ActorAnimEventScriptableObjectBase* event) {
    if (!event) return;
    Creature* creature = FindCreature();
    if (m_EntityType == -1 && !creature) return;
    if (m_EntityType == -1) m_EntityType = creature->entityType();
    const Strong<ActorAnimEventScriptableObjectBase> held = event;
    if (!Contains(event->m_EntityTypeFilter, m_EntityType)) return;
    const Done now = Now(*event);
    // removes the entry from the previous loop of the clip
    std::erase_if(done_, [&](const Done& each) { return each.event == now.event && each.player == now.player; });
    done_.push_back(now);
    event->Apply(creature, transform());
}

}  // namespace client
