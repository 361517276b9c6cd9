// Clips that call the scripts, and buttons that do.
//
//     {"LuaCommonTrack": {"name": "Calls", "clips": [{"start": 2, "duration": 0.3, "asset": {"InvokeLuaMethodClip":
//         {"template": {"tableName": "Story", "functionName": "Say", "args": [{"type": 9, "value": "12"}]}}}}]}}
//
// They reach the one function that the scripts have set (TimelineManager). Of the arguments' types 3 is truth, 9 a whole
// number, 13 any number, 18 a text.
#pragma once

#include "client/cutscene/ReflectionUtility.h"
#include "engine/sequencer/Director.h"

namespace client {

class InvokeLuaMethodBehaviour : public ClipBehaviour {
public:
    bool isMustExecute = false;  // at the end of the cut-scene, when it wasn't called
    bool isExecuteOnEveryFrame = false;
    std::string targetVariable;          // who stands for arguments that are components
    ExposedReference<Transform> target;  // when the variable gives nobody
    bool isSendSelf = false;             // the function is the table's own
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

// Calls what the scripts have hung on it by TimelineManager.SetClipAction.
class InvokeLuaActionBehaviour : public ClipBehaviour {
public:
    std::string arg;
    Delegate<void(const std::string&)> luaCallback;

    void OnEnter(ClipNode&, const CutSceneFrame&, Object*) override { luaCallback(arg); }
    BOOST_DESCRIBE_CLASS(InvokeLuaActionBehaviour, (ClipBehaviour), (arg), (), ())
};
using InvokeLuaActionClip = ClipOf<InvokeLuaActionBehaviour>;

// ---- buttons, which go on when the cut-scene is over. Played again, a clip listens only once.

// From its beginning on, each click calls the scripts.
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
