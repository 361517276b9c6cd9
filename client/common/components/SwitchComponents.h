// Small components that enable and disable other objects: together with themselves, by platform, by a condition, or
// periodically.
#pragma once

#include "client/Common.h"
#include "client/common/RunnableActionModule.h"
#include "engine/core/Asset.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/Platform.h"
#include "engine/render/Renderer.h"

namespace client {

class EnableBehaviour : public Component {
public:
    // FlipFlopDisableEnable disables the targets before it enables them, so that targets that are already enabled start
    // again.
    enum class OnEnableMode { Default = 0, FlipFlopDisableEnable = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(OnEnableMode, Default, FlipFlopDisableEnable)
    std::vector<Ref<Component>> m_Behaviours;
    OnEnableMode m_OnEnableMode = OnEnableMode::Default;
    void OnEnable() override;
    void OnDisable() override { Set(false); }
    BOOST_DESCRIBE_CLASS(EnableBehaviour, (Component), (m_Behaviours, m_OnEnableMode), (), ())

private:
    void Set(bool on);
};

class EnableGameObject : public Component {
public:
    std::vector<Ref<SceneObject>> m_GameObjects;
    void OnEnable() override { Set(true); }
    void OnDisable() override { Set(false); }
    BOOST_DESCRIBE_CLASS(EnableGameObject, (Component), (m_GameObjects), (), ())

private:
    void Set(bool on);
};

struct ActiveGameObjectByPlatformData {
    std::vector<PlatformKind> runtimePlatform;
    Ref<SceneObject> gameObject;
};
BOOST_DESCRIBE_STRUCT(ActiveGameObjectByPlatformData, (), (runtimePlatform, gameObject))

class ActiveGameObjectByPlatform : public Component {
public:
    std::vector<ActiveGameObjectByPlatformData> m_ActiveGameObjectByPlatformData;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(ActiveGameObjectByPlatform, (Component), (m_ActiveGameObjectByPlatformData), (), ())
};

// Data assets that evaluate to true or false.
class ScriptableCondition : public Asset {
public:
    virtual bool Eval() const = 0;
    BOOST_DESCRIBE_CLASS(ScriptableCondition, (Asset), (), (), ())
};

class ScriptableAndCondition : public ScriptableCondition {
public:
    std::vector<Strong<ScriptableCondition>> m_ScriptableConditions;
    bool Eval() const override;
    BOOST_DESCRIBE_CLASS(ScriptableAndCondition, (ScriptableCondition), (m_ScriptableConditions), (), ())
};

class ScriptableOrCondition : public ScriptableCondition {
public:
    std::vector<Strong<ScriptableCondition>> m_ScriptableConditions;
    bool Eval() const override;
    BOOST_DESCRIBE_CLASS(ScriptableOrCondition, (ScriptableCondition), (m_ScriptableConditions), (), ())
};

// True if the program's API level is at most `m_SupportedAPILevel`.
class ScriptableAPILevelCondition : public ScriptableCondition {
public:
    int m_SupportedAPILevel = 0;
    bool Eval() const override;
    BOOST_DESCRIBE_CLASS(ScriptableAPILevelCondition, (ScriptableCondition), (m_SupportedAPILevel), (), ())
};

class ScriptableAppConfigCondition : public ScriptableCondition {
public:
    std::string key;
    bool defaultValue = false;
    bool Eval() const override;
    BOOST_DESCRIBE_CLASS(ScriptableAppConfigCondition, (ScriptableCondition), (key, defaultValue), (), ())
};

class ScriptableRuntimePlatformCondition : public ScriptableCondition {
public:
    std::vector<PlatformKind> m_RuntimePlatform;
    bool Eval() const override;
    BOOST_DESCRIBE_CLASS(ScriptableRuntimePlatformCondition, (ScriptableCondition), (m_RuntimePlatform), (), ())
};

// Switches its targets on or off by a condition, which is evaluated once, in Awake.
class ActiveGameObjectWithCondition : public Component {
public:
    Strong<ScriptableCondition> m_ScriptableCondition;
    std::vector<Ref<SceneObject>> m_TargetGameObjects;
    std::vector<Ref<Component>> m_TargetComponents;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(ActiveGameObjectWithCondition, (Component),
                         (m_ScriptableCondition, m_TargetGameObjects, m_TargetComponents), (), ())
};

// Makes all renderers on and below its object blink.
class RendererEnableToggle : public Component {
public:
    float enableTime = 1, disableTime = 1;
    bool isRendererEnabled = false;
    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(RendererEnableToggle, (Component), (enableTime, disableTime, isRendererEnabled), (), ())

private:
    void Apply();
    std::vector<Ref<Renderer>> m_Renderers;
    float m_PassTime = 0;
};

// Shows pooled objects after a delay and for a limited time.
class DelayGameObjectSetActiveModule : public RunnableActionModule<Ref<SceneObject>> {
public:
    DelayGameObjectSetActiveModule(Action onDespawnAction, UpdateFunc onUpdateFunc);
    void Spawn(float delay, float duration, const Vec3& playPos, SceneObject& effectInst);
};

// Adds a component of the type `m_loadClassName` to its object, once.
class RuntimeComponent : public Component {
public:
    enum class RuntimeComponentLoadFlag { None = 0, Awake = 1, Enable = 2, Start = 3, Loaded = 4 };
    BOOST_DESCRIBE_NESTED_ENUM(RuntimeComponentLoadFlag, None, Awake, Enable, Start, Loaded)
    RuntimeComponentLoadFlag m_loadFlag = RuntimeComponentLoadFlag::None;
    std::string m_loadClassName;
    // templates contain this list and the next one; the client doesn't use them
    std::vector<Ref<Object>> m_serializeObject;
    std::vector<Ref<Transform>> m_prefabs;
    Component* loadedComponent() const { return m_loadedComponent.get(); }
    void Load(const std::string& className = {});
    void Awake() override { LoadAt(RuntimeComponentLoadFlag::Awake); }
    void OnEnable() override { LoadAt(RuntimeComponentLoadFlag::Enable); }
    void Start() override { LoadAt(RuntimeComponentLoadFlag::Start); }
    BOOST_DESCRIBE_CLASS(RuntimeComponent, (Component), (m_loadFlag, m_loadClassName, m_serializeObject, m_prefabs), (),
                         ())

private:
    void LoadAt(RuntimeComponentLoadFlag moment) {
        if (m_loadFlag == moment) Load();
    }
    Ref<Component> m_loadedComponent;
};

}  // namespace client
