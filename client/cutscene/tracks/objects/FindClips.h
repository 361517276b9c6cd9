// Clips that find objects which only exist while the game runs, and provide them to the cut-scene as an exposed
// reference, a track binding or a variable.
//
//     {"FindGameObjectToVariableClip": {"template": {"findPath": "Map/Gate", "targetVariable": "gate"}}}
//     {"FindComponentToTrackBindingClip": {"template": {"parentVariable": "boss", "findPath": "modelRoot",
//         "componentName": "Animator", "setToTrackName": "Boss moves"}}}
//
// If an object isn't found, the previous value stays. If a component isn't found, the value becomes null.
#pragma once

#include "client/Common.h"
#include "engine/sequencer/Director.h"

namespace client {

class FindBehaviourBase : public ClipBehaviour {
public:
    bool executeOnAwake = true;  // searches when the cut-scene is built, not when the clip begins
    std::string parentVariable;  // variable with the object below which to search
    // used if `parentVariable` is empty; if this is null too, the search covers all scenes
    ExposedReference<Transform> parent;
    std::string findPath;

    void OnCreate(ClipNode& node, const CutSceneFrame&, Object*) override {
        if (executeOnAwake && node.director) Act(*node.director);
    }
    void OnEnter(ClipNode& node, const CutSceneFrame&, Object*) override {
        if (!executeOnAwake && node.director) Act(*node.director);
    }
    BOOST_DESCRIBE_CLASS(FindBehaviourBase, (ClipBehaviour), (executeOnAwake, parentVariable, parent, findPath), (), ())

protected:
    virtual void Act(Director& director) = 0;
    SceneObject* FindObject(Director& director) const;
};

// ---- behaviours that find an object or a component

class FindGameObjectBehaviourBase : public FindBehaviourBase {
public:
    static constexpr bool tellsNothing = false;
    Object* Find(Director& director) { return FindObject(director); }
    BOOST_DESCRIBE_CLASS(FindGameObjectBehaviourBase, (FindBehaviourBase), (), (), ())
};

class FindCompomentBehaviourBase : public FindBehaviourBase {
public:
    static constexpr bool tellsNothing = true;
    std::string componentName;  // component to find on the object or below it; empty: the object's transform
    Object* Find(Director& director);
    BOOST_DESCRIBE_CLASS(FindCompomentBehaviourBase, (FindBehaviourBase), (componentName), (), ())
};

// Searches only the object itself, and adds the component if it is missing.
class FindOrCreateCompomentBehaviourBase : public FindCompomentBehaviourBase {
public:
    // removes the component at the end of the cut-scene, even if it existed before
    bool isDeleteCreateComponent = true;
    Object* Find(Director& director);
    void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(FindOrCreateCompomentBehaviourBase, (FindCompomentBehaviourBase), (isDeleteCreateComponent),
                         (), ())

private:
    Ref<Component> m_Component;
};

// ---- classes that store the result in a reference, a track binding or a variable

struct ToExposedReference {
    std::string propertyName;
    void HandOver(Director& director, Object* found) const;
    BOOST_DESCRIBE_CLASS(ToExposedReference, (), (propertyName), (), ())
};
struct ToTrackBinding {
    std::string setToTrackName;
    void HandOver(Director& director, Object* found) const;
    BOOST_DESCRIBE_CLASS(ToTrackBinding, (), (setToTrackName), (), ())
};
struct ToVariable {
    std::string targetVariable;
    void HandOver(Director& director, Object* found) const;
    BOOST_DESCRIBE_CLASS(ToVariable, (), (targetVariable), (), ())
};

template <class Finder, class Receiver>
class FindAndHandOver : public Finder, public Receiver {
    void Act(Director& director) override {
        Object* found = Finder::Find(director);
        if (found || Finder::tellsNothing) Receiver::HandOver(director, found);
    }
    BOOST_DESCRIBE_CLASS(FindAndHandOver, (Finder, Receiver), (), (), ())
};

// Destroys the object that is bound to the track.
class DestoryGameObjectBehaviour : public ClipBehaviour {
public:
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(DestoryGameObjectBehaviour, (ClipBehaviour), (), (), ())
};

void RegisterObjectClips();

}  // namespace client
