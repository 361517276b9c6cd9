// Clips that look for what exists only while the game runs, and hand it to the rest of the cut-scene: as a reference,
// as the binding of tracks, or as a variable.
//
//     {"FindGameObjectToVariableClip": {"template": {"findPath": "Map/Gate", "targetVariable": "gate"}}}
//     {"FindComponentToTrackBindingClip": {"template": {"parentVariable": "boss", "findPath": "modelRoot",
//         "componentName": "Animator", "setToTrackName": "Boss moves"}}}
//
// Who looks for an object and finds none leaves everything as it was; who looks for a component hands over nothing
// then.
#pragma once

#include "client/Common.h"
#include "engine/sequencer/Director.h"

namespace client {

class FindBehaviourBase : public ClipBehaviour {
public:
    bool executeOnAwake = true;          // while the play is built, not when the clip begins
    std::string parentVariable;          // below whom; else
    ExposedReference<Transform> parent;  // below this; else anywhere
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

// ---- what is looked for

class FindGameObjectBehaviourBase : public FindBehaviourBase {
public:
    static constexpr bool tellsNothing = false;
    Object* Find(Director& director) { return FindObject(director); }
    BOOST_DESCRIBE_CLASS(FindGameObjectBehaviourBase, (FindBehaviourBase), (), (), ())
};

class FindCompomentBehaviourBase : public FindBehaviourBase {
public:
    static constexpr bool tellsNothing = true;
    std::string componentName;  // there or below; empty: the transform
    Object* Find(Director& director);
    BOOST_DESCRIBE_CLASS(FindCompomentBehaviourBase, (FindBehaviourBase), (componentName), (), ())
};

// On that very object, which gets one if need be.
class FindOrCreateCompomentBehaviourBase : public FindCompomentBehaviourBase {
public:
    bool isDeleteCreateComponent = true;  // at the end; also one that was there before
    Object* Find(Director& director);
    void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(FindOrCreateCompomentBehaviourBase, (FindCompomentBehaviourBase), (isDeleteCreateComponent),
                         (), ())

private:
    Ref<Component> m_Component;
};

// ---- who gets it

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

// Destroys what its track is bound to, as it begins.
class DestoryGameObjectBehaviour : public ClipBehaviour {
public:
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(DestoryGameObjectBehaviour, (ClipBehaviour), (), (), ())
};

void RegisterObjectClips();

}  // namespace client
