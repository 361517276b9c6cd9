// Small components that designers attach to show, hide or delay objects, or to report such changes.
#pragma once

#include "client/Common.h"
#include "engine/core/SavedEvent.h"
#include "engine/core/SceneObject.h"

namespace client {

class DelayKillSelf : public Component {
public:
    float KillDelay = 1;
    void Start() override { Destroy(sceneObject(), KillDelay); }
    BOOST_DESCRIBE_CLASS(DelayKillSelf, (Component), (KillDelay), (), ())
};

class DestroySelf : public Component {
public:
    void DestroyThisGameObject() { Destroy(sceneObject()); }
    BOOST_DESCRIBE_CLASS(DestroySelf, (Component), (DestroyThisGameObject), (), ())
};

class GameObjectDelayDestroy : public Component {
public:
    SavedEvent onDestroy;
    float delay = 0;
    void Update() override;
    void OnDestroy() override { onDestroy.Invoke(); }
    BOOST_DESCRIBE_CLASS(GameObjectDelayDestroy, (Component), (onDestroy, delay), (), ())

private:
    float m_TimePassed = 0;
};

class DontDestroyOnLoad : public Component {
public:
    void Awake() override { sceneObject().KeepAcrossScenes(); }
    BOOST_DESCRIBE_CLASS(DontDestroyOnLoad, (Component), (), (), ())
};

class GameObjectEventTrigger : public Component {
public:
    SavedEvent m_OnAwake, m_OnStart, m_OnEnable, m_OnDisable, m_OnDestroy;
    void Awake() override { m_OnAwake.Invoke(); }
    void Start() override { m_OnStart.Invoke(); }
    void OnEnable() override { m_OnEnable.Invoke(); }
    void OnDisable() override { m_OnDisable.Invoke(); }
    void OnDestroy() override { m_OnDestroy.Invoke(); }
    BOOST_DESCRIBE_CLASS(GameObjectEventTrigger, (Component),
                         (m_OnAwake, m_OnStart, m_OnEnable, m_OnDisable, m_OnDestroy), (), ())
};

class BriskEnableTracker : public Component {
public:
    SavedEvent m_onEnableEvent, m_onDisableEvent;
    void OnEnable() override { m_onEnableEvent.Invoke(); }
    void OnDisable() override { m_onDisableEvent.Invoke(); }
    BOOST_DESCRIBE_CLASS(BriskEnableTracker, (Component), (m_onEnableEvent, m_onDisableEvent), (), ())
};

// Has an event to which templates can connect operations. The client itself never raises it.
class DestroyEvent : public Component {
public:
    SavedEvent onDestroyEvent;
    BOOST_DESCRIBE_CLASS(DestroyEvent, (Component), (onDestroyEvent), (), ())
};

// Lets animation events activate and deactivate this component's object.
class GameObjectAnimationEvent : public Component {
public:
    void SetGameObjectActive() { sceneObject().SetActive(true); }
    void SetGameObjectInActive() { sceneObject().SetActive(false); }
    BOOST_DESCRIBE_CLASS(GameObjectAnimationEvent, (Component), (SetGameObjectActive, SetGameObjectInActive), (), ())
};

// Shows and hides its object after given delays.
class DelayActiveObj : public Component {
public:
    bool IsInitActive = false;
    float ActiveTime = 0, UnActiveTime = 0;  // seconds until the object is shown or hidden; 0: never
    void Init();
    void Show() { sceneObject().SetActive(true); }
    void Hide() { sceneObject().SetActive(false); }
    void Awake() override { Init(); }
    BOOST_DESCRIBE_CLASS(DelayActiveObj, (Component), (IsInitActive, ActiveTime, UnActiveTime, Init, Show, Hide), (),
                         ())
};

// A note for designers.
class DescriptionBriskBehaviour : public Component {
public:
    std::string m_DescriptionContent;
    BOOST_DESCRIBE_CLASS(DescriptionBriskBehaviour, (Component), (m_DescriptionContent), (), ())
};

// Markers for scene-building tools. The client doesn't read them.
MARKER(PrefabSelectorInternal)
class SceneStaticBatchingMeshDataCtrl : public Component {
public:
    enum MeshDataType { UV3 = 1, UV4 = 2, VertexColor = 4, Normals = 8, Tangents = 16 };
    int removeMeshDataEnums = 0;
    BOOST_DESCRIBE_CLASS(SceneStaticBatchingMeshDataCtrl, (Component), (removeMeshDataEnums), (), ())
};

// Raises an event repeatedly, faster and faster.
class Accelerator : public Component {
public:
    // StartVelocity and Fastest are in calls per second. After each call, the rate grows by Acc times the duration of
    // the frame.
    float StartVelocity = 1, Acc = 0.1f, Fastest = 0.1f;
    bool isOn = true;
    SavedEvent action;
    void OnStart();
    void OnStop() { _start = false; }
    void Update() override;
    BOOST_DESCRIBE_CLASS(Accelerator, (Component), (StartVelocity, Acc, Fastest, isOn, action, OnStart, OnStop), (), ())

private:
    float _passTime = 0, _curVelocity = 0, _interval = 0;
    bool _start = false;
};

// Base of components on pooled effects and models. `OnCreate` is called each time the effect or model is taken from its
// pool.
class StateMachineBehaviourEventReceiver : public Component {
public:
    virtual void OnCreate() = 0;
    BOOST_DESCRIBE_CLASS(StateMachineBehaviourEventReceiver, (Component), (), (), ())
};

}  // namespace client
