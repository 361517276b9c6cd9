/*
 * Finds an object or component by path and name and hands it to the director, and registers the
 * object and transform clips. FindAndHandOver joins one finder with one receiver: its Act calls
 * Find and then HandOver, either when the cut-scene is built or when the clip begins. Both finders
 * of components start from FindObject, so the rules for the parent and the path are the same for
 * all of them.
 */
#include "client/cutscene/tracks/objects/FindClips.h"

#include "client/cutscene/ReflectionUtility.h"
#include "client/cutscene/TimelineUtility.h"
#include "client/cutscene/tracks/PlainTracks.h"
#include "client/cutscene/tracks/objects/PositionFollow.h"
#include "client/cutscene/tracks/objects/TransformClips.h"

namespace client {

// ---- finding objects and components

SceneObject* FindBehaviourBase::FindObject(Director& director) const {
    // The variable takes precedence. The parent reference is resolved only if the lookup of the
    // variable fails.
    Component* stored = nullptr;
    Transform* root = TimelineUtility::TryGetTimelineComponentVariable(&director, parentVariable, stored)
                          ? &stored->transform()
                          : parent.Resolve(&director);
    // Without a root, an empty path finds nothing. With a root, an empty path means the root
    // itself, and a path that is missing below it gives null without a search of all scenes.
    if (!root) return findPath.empty() ? nullptr : SceneObject::Find(findPath);
    if (!findPath.empty()) root = root->Find(findPath);
    return root ? &root->sceneObject() : nullptr;
}

Object* FindCompomentBehaviourBase::Find(Director& director) {
    SceneObject* object = FindObject(director);
    return ReflectionUtility::GetComponentInChildrenWithName(object ? &object->transform() : nullptr, componentName);
}

// Find isn't virtual. FindAndHandOver calls Finder::Find, so this version replaces the inherited
// one at compile time, and the signatures must stay compatible.
Object* FindOrCreateCompomentBehaviourBase::Find(Director& director) {
    m_Component = ReflectionUtility::GetOrCreateComponentWithName(FindObject(director), componentName);
    return m_Component.get();
}
void FindOrCreateCompomentBehaviourBase::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    // The reference is empty if the search never ran or gave nothing. A transform is spared
    // because an empty componentName selects the object's own transform.
    if (isDeleteCreateComponent && m_Component && !dynamic_cast<Transform*>(m_Component.get()))
        DestroyImmediate(*m_Component);
}

// ---- storing the result

void ToExposedReference::HandOver(Director& director, Object* found) const {
    // Without a property name there is no reference to set, and the result is dropped.
    if (!propertyName.empty()) director.SetReferenceValue(propertyName, found);
}
void ToTrackBinding::HandOver(Director& director, Object* found) const {
    TimelineUtility::SetPlayableDirectorBinding(&director, setToTrackName, found);
}
void ToVariable::HandOver(Director& director, Object* found) const {
    TimelineUtility::SetTimelineVariable(&director, targetVariable, found);
}

// A bound component fails the cast and is left alone, as is a null binding. The check is repeated
// in each frame, so an object that is bound while the clip runs is destroyed too.
void DestoryGameObjectBehaviour::EachFrame(ClipNode&, const CutSceneFrame&, Object* bound) {
    if (auto* object = dynamic_cast<SceneObject*>(bound)) Destroy(*object);
}

// ---- registration of the clips

template <class Finder, class Receiver>
static void RegisterFinder(const char* name) {
    // The clip's data combines the fields of both parts, for example componentName from the finder
    // and targetVariable from the receiver.
    Register<ClipOf<FindAndHandOver<Finder, Receiver>>>(name);
}

// Cut-scene data refers to clips by these strings, so both spellings, Component and Compoment,
// must stay as they are.
void RegisterObjectClips() {
    Register<FindObjectToTrackBindingTrack>("FindObjectToTrackBindingTrack");
    RegisterFinder<FindGameObjectBehaviourBase, ToExposedReference>("FindGameObjectToExposedReferenceClip");
    RegisterFinder<FindGameObjectBehaviourBase, ToTrackBinding>("FindGameObjectToTrackBindingClip");
    RegisterFinder<FindGameObjectBehaviourBase, ToVariable>("FindGameObjectToVariableClip");
    RegisterFinder<FindCompomentBehaviourBase, ToExposedReference>("FindComponentToExposedReferenceClip");
    RegisterFinder<FindCompomentBehaviourBase, ToTrackBinding>("FindComponentToTrackBindingClip");
    RegisterFinder<FindCompomentBehaviourBase, ToVariable>("FindCompomentToVariableClip");
    RegisterFinder<FindOrCreateCompomentBehaviourBase, ToVariable>("FindOrCreateCompomentToVariableClip");
    Register<DestoryGameObjectTrack>("DestoryGameObjectTrack");
    Register<ClipOf<DestoryGameObjectBehaviour>>("DestoryGameObjectClip");

    Register<TransformCommonTrack>("TransformCommonTrack");
    Register<ClipOf<SetTransformLocalPositionBehaviour>>("SetTransformLocalPositionClip");
    Register<ClipOf<SetTransformLocalRotationBehaviour>>("SetTransformLocalRotationClip");
    Register<ClipOf<SetTransformLocalScaleBehaviour>>("SetTransformLocalScaleClip");
    Register<ClipOf<SetTransformPositionBehaviour>>("SetTransformPositionClip");
    Register<ClipOf<SetTransformRotationBehaviour>>("SetTransformRotationClip");
    Register<ClipOf<SetTransformParentBehaviour>>("SetTransformParentClip");
    Register<PositionFollowTrack>("PositionFollowTrack");
    // This clip is registered without ClipOf because it has its own CreateBehaviour, which
    // resolves the target.
    Register<PositionFollowClip>("PositionFollowClip");
}

}  // namespace client
