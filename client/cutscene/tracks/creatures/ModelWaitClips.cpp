/*
 * Holds a cut-scene until the models of its creatures have loaded. ModelWait judges one creature
 * and has to be asked regularly, because its idle time is only measured when it is asked. One clip
 * waits for all creatures found in variables, then activates its target and may stop the director.
 * The other repeats the last part of its own time until its creature is ready, then jumps ahead.
 */
#include "client/cutscene/tracks/creatures/ModelWaitClips.h"

#include "client/actor/slots/AttachmentSlot.h"
#include "client/cutscene/TimelineUtility.h"
#include "engine/core/Time.h"

namespace client {

bool ModelWait::IsOver() {
    auto* creature = dynamic_cast<Creature*>(m_Creature->rawObject());
    Actor* actor = creature ? creature->actor() : nullptr;
    // A creature that is gone or has no actor counts as loaded, so it cannot hold up the
    // cut-scene.
    if (!actor || (actor->IsBodyReady() && actor->CheckAllAttachmentsIsLoadFinish())) return true;
    bool loads = false;
    actor->ForeachAttachment([&](const AttachmentSlot& slot) { loads |= slot.isLoading(); });
    // -1 means that something is loading. With a patience of 2, idling since 10 ends the wait at
    // 12, but an attachment that loads at 11 starts the count anew.
    if (loads || m_IdleSince < 0) m_IdleSince = loads ? -1 : Time::exactUnscaledTime();
    return !loads && Time::exactUnscaledTime() - m_IdleSince >= patience;
}

// ---- waiting for several creatures

void CheckActorLoadFinishBehaviour::Add(const Variant& value) {
    if (auto* creature = dynamic_cast<Creature*>(ObjectIn(value))) creatures.emplace_back(creature->creaturePtr());
}

void CheckActorLoadFinishBehaviour::OnEnter(ClipNode& node, const CutSceneFrame&, Object*) {
    creatures.clear();
    const std::weak_ptr<ClipBehaviour> self = weak_from_this();
    for (const std::string& name : creatureVariables) {
        Variant present;
        if (TimelineUtility::TryGetTimelineVariable(node.director.get(), name, present)) Add(present);
        TimelineUtility::SetTimelineVariableAction(node.director.get(), name, [this, self](const Variant& value) {
            // The director may call this after the behaviour is destroyed; `this` is only used
            // while `self` can be locked.
            if (const auto alive = self.lock()) Add(value);
        });
    }
}

void CheckActorLoadFinishBehaviour::EachFrame(ClipNode& node, const CutSceneFrame&, Object*) {
    std::erase_if(creatures, [](ModelWait& each) { return each.IsOver(); });
    if (!creatures.empty()) return;
    const Ref<Director> director = node.director;
    if (SceneObject* object = target.Resolve(director.get())) object->SetActive(true);
    if (finishStopDirector && director) director->Stop();
}

// ---- waiting for one creature

std::shared_ptr<ClipBehaviour> CheckActorLoadFinishJumpTimeClip::CreateBehaviour(CutSceneGraph& graph) {
    auto behaviour = CreatureClip::CreateBehaviour(graph);
    auto& waiting = dynamic_cast<CheckActorLoadFinishJumpTimeBehaviour&>(*behaviour);
    if (const CutSceneClip* clip = TimelineUtility::GetTimelineClip(graph, *this)) {
        waiting.m_StartTime = clip->start;
        waiting.m_EndTime = clip->end();
    }
    return behaviour;
}

void CheckActorLoadFinishJumpTimeBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object*) {
    // For a clip from 1 to 5, a `recheckBackTime` of 1 gives 4, and one of 10 gives 1, never a
    // time before the clip.
    m_RecheckTime = std::max(m_StartTime, m_EndTime - recheckBackTime);
}

void CheckActorLoadFinishJumpTimeBehaviour::EachFrame(ClipNode& node, const CutSceneFrame&, Object* bound) {
    Director* director = node.director.get();
    if (!director) return;
    if (!m_Wait && !hadCreature()) SetCreature(bound);
    // A creature that has already returned to its pool becomes an empty wait, which is over at
    // once. If none was ever bound, there is no wait and the time keeps looping.
    if (!m_Wait && hadCreature()) m_Wait.emplace(creature() ? creature()->creaturePtr() : CreaturePtr::emptyptr());
    if (m_Wait && m_Wait->IsOver())
        director->SetTime(finishLoadJumpToTime);
    else if (director->time() >= m_EndTime)
        director->SetTime(m_RecheckTime);
}

}  // namespace client
