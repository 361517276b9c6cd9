/*
 * Calls components when a clip begins, either an operation found by its name or an entry of a
 * receiver's event list. Both kinds of clip first find their target from the track's binding and
 * then act only if the frame counts as a play event. For event clips, the track makes sure while
 * the graph is set up that a receiver is bound.
 */
#include "client/cutscene/tracks/calls/ComponentCallClips.h"

#include "client/cutscene/TimelineUtility.h"
#include "client/cutscene/tracks/PlainTracks.h"
#include "client/frame/log/WarnOnce.h"

namespace client {

void ReflectionComponentBehaviour::OnEnter(ClipNode&, const CutSceneFrame& frame, Object* bound) {
    auto* object = bound ? PartOf<SceneObject>(bound) : nullptr;
    if (!object || !TimelineUtility::IsPlayEvent(frame)) return;
    Component* target = ReflectionUtility::GetComponentInChildrenWithName(&object->transform(), componentName);
    if (!target) return WarnOnce("a cut-scene finds no {} at \"{}\"", componentName, object->name());
    // The number of texts takes part in the search: one parameter such as "90" asks for an
    // operation that can be called with one text. The type is that of the component found, not of
    // the bound object.
    const Operation* method = ReflectionUtility::GetValidMethodInfo(target->type(), methodName, parameters.size());
    if (!method)
        WarnOnce("a cut-scene can't call {}.{} with {} texts", target->type().fullName, methodName, parameters.size());
    ReflectionUtility::InvokeMethod(*target, method, parameters);
}

void KilnEventReceiver::InvokeWithIndex(int index) {
    // The index comes from the clip's data and may not fit the list. With three events, 0 to 2 are
    // called and anything else is ignored.
    if (index < 0 || index >= int(events.size())) return;
    SavedEvent event = events[size_t(index)];  // a copy, because the called function may change the list
    event.Invoke();
}

void KilnEventBehaviour::OnEnter(ClipNode&, const CutSceneFrame& frame, Object* bound) {
    auto* receiver = PartOf<KilnEventReceiver>(bound);
    if (receiver && TimelineUtility::IsPlayEvent(frame)) receiver->InvokeWithIndex(eventIndex);
}

std::shared_ptr<ClipBehaviour> KilnEventTrack::CreateTrackMixer(CutSceneGraph& graph, SceneObject& owner, int) {
    // This also replaces a binding to an object on which no receiver is found. An existing
    // receiver on the owner is reused, so its events are kept.
    if (!PartOf<KilnEventReceiver>(graph.director()->GetBinding(*this)))
        graph.director()->SetBinding(*this, &owner.GetOrAddComponent<KilnEventReceiver>());
    // The track only prepares its binding and has no mixer behaviour.
    return nullptr;
}

void RegisterComponentCallClips() {
    Register<KilnEventReceiver>("KilnEventReceiver");
    Register<ReflectionComponentTrack>("ReflectionComponentTrack");
    Register<ClipOf<ReflectionComponentBehaviour>>("ReflectionComponentClip");
    Register<KilnEventTrack>("KilnEventTrack");
    Register<ClipOf<KilnEventBehaviour>>("KilnEventClip");
}

}  // namespace client
