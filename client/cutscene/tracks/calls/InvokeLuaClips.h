// Clips that call Lua functions, directly or when a button is clicked.
//
//     {"LuaCommonTrack": {"name": "Calls", "clips": [{"start": 2, "duration": 0.3, "asset": {"InvokeLuaMethodClip":
//         {"template": {"tableName": "Story", "functionName": "Say", "args": [{"type": 9, "value": "12"}]}}}}]}}
//
// All calls go through the one function that the scripts have registered with TimelineManager. Argument types: 3
// boolean, 9 integer, 13 number, 18 string.
#pragma once

#include "client/cutscene/ReflectionUtility.h"
#include "engine/sequencer/Director.h"

namespace client {

class InvokeLuaMethodBehaviour : public ClipBehaviour {
public:
    bool isMustExecute = false;  // calls the function at the end of the cut-scene if the clip wasn't reached
    bool isExecuteOnEveryFrame = false;
    std::string targetVariable;          // variable with the object whose components are passed as arguments
    ExposedReference<Transform> target;  // object whose components are passed as arguments if `targetVariable` is empty
    bool isSendSelf = false;             // calls functionName as a method of the table
    std::string tableName, functionName;
    std::vector<LuaArgsProtocol> args;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;

    BOOST_DESCRIBE_CLASS(InvokeLuaMethodBehaviour, (ClipBehaviour),
                         (isMustExecute, isExecuteOnEveryFrame, targetVariable, target, isSendSelf, tableName,
                          functionName, args),
                         (), ())

protected:
    virtual Transform* GetTargetValue(const ClipNode& node) const;
    virtual void InvokeLuaMethod(Transform* target);
    Ref<Transform> m_TargetValue;

private:
    bool m_ExecuteSuccess = false;
};
using InvokeLuaMethodClip = ClipOf<InvokeLuaMethodBehaviour>;

class MessageBehaviour : public InvokeLuaMethodBehaviour {
    BOOST_DESCRIBE_CLASS(MessageBehaviour, (InvokeLuaMethodBehaviour), (), (), ())
};

// Calls the function that a script has assigned with TimelineManager.SetClipAction.
class InvokeLuaActionBehaviour : public ClipBehaviour {
public:
    std::string arg;
    Delegate<void(const std::string&)> luaCallback;

    void OnEnter(ClipNode&, const CutSceneFrame&, Object*) override { luaCallback(arg); }
    BOOST_DESCRIBE_CLASS(InvokeLuaActionBehaviour, (ClipBehaviour), (arg), (), ())
};
using InvokeLuaActionClip = ClipOf<InvokeLuaActionBehaviour>;

// ---- buttons. They keep working after the cut-scene has ended. A clip that is played again adds no second listener.

// Once the clip has begun, each click on the button calls the Lua function.
class ListenerButtonAndInvokeLuaBehaviour : public InvokeLuaMethodBehaviour {
public:
    ExposedReference<SceneObject> buttonGameObject;
    bool isExecutedOnce = false;
    int clipID = 0;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void EachFrame(ClipNode&, const CutSceneFrame&, Object*) override {}
    void OnDestroy(ClipNode&, const CutSceneFrame&, Object*) override {}

    BOOST_DESCRIBE_CLASS(ListenerButtonAndInvokeLuaBehaviour, (InvokeLuaMethodBehaviour),
                         (buttonGameObject, isExecutedOnce), (), ())
};

class ListenerButtonAndSetGoStateBehaviour : public ClipBehaviour {
public:
    ExposedReference<SceneObject> buttonGameObject, activeGameObject, inactiveGameObject;
    int clipID = 0;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;

    BOOST_DESCRIBE_CLASS(ListenerButtonAndSetGoStateBehaviour, (ClipBehaviour),
                         (buttonGameObject, activeGameObject, inactiveGameObject), (), ())
};

template <class Behaviour>
class ListenerButtonClip : public ClipOf<Behaviour> {
public:
    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph&) override {
        auto behaviour = std::make_shared<Behaviour>(this->template_);
        behaviour->clipID = this->instanceId();
        return behaviour;
    }
    BOOST_DESCRIBE_CLASS(ListenerButtonClip, (ClipOf<Behaviour>), (), (), ())
};

void RegisterInvokeLuaClips();

}  // namespace client
