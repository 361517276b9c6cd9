/*
 * Switches objects, components and renderers on or off, depending on enable events, the platform,
 * configurable conditions or elapsed time. Conditions share Eval() and can be nested through the
 * and/or variants. The target lists may contain entries whose object is gone; these are skipped.
 */
#include "client/common/components/SwitchComponents.h"

#include "client/frame/config/AppDataModel.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {
namespace {

bool RunsOn(const std::vector<PlatformKind>& platforms) {
    return Contains(platforms, Platform::kind);
}

}  // namespace

void EnableBehaviour::Set(bool on) {
    for (const Ref<Component>& behaviour : m_Behaviours)
        if (behaviour) behaviour->SetEnabled(on);
}

void EnableBehaviour::OnEnable() {
    // Components that are already on are switched off first, so that they go through a full
    // disable and enable.
    if (m_OnEnableMode == OnEnableMode::FlipFlopDisableEnable) Set(false);
    Set(true);
}

void EnableGameObject::Set(bool on) {
    for (const Ref<SceneObject>& object : m_GameObjects)
        if (object) object->SetActive(on);
}

void ActiveGameObjectByPlatform::Awake() {
    // An object with an empty platform list is switched off everywhere, since no platform matches.
    for (const ActiveGameObjectByPlatformData& data : m_ActiveGameObjectByPlatformData)
        if (data.gameObject) data.gameObject->SetActive(RunsOn(data.runtimePlatform));
}

// Stops at the first condition that fails. An empty list counts as true.
bool ScriptableAndCondition::Eval() const {
    return std::all_of(m_ScriptableConditions.begin(), m_ScriptableConditions.end(),
                       [](auto& each) { return each->Eval(); });
}

// Stops at the first condition that holds. An empty list counts as false, unlike in the and
// variant.
bool ScriptableOrCondition::Eval() const {
    return std::any_of(m_ScriptableConditions.begin(), m_ScriptableConditions.end(),
                       [](auto& each) { return each->Eval(); });
}

bool ScriptableAPILevelCondition::Eval() const {
    // The configured number is an upper limit: with 5, API levels up to 5 pass and 6 fails.
    return m_SupportedAPILevel >= AppDataModel::API_LEVEL_NUM;
}
bool ScriptableAppConfigCondition::Eval() const {
    return AppDataModel::AppConfig_GetBool(key, defaultValue);
}
bool ScriptableRuntimePlatformCondition::Eval() const {
    return RunsOn(m_RuntimePlatform);
}

void ActiveGameObjectWithCondition::Awake() {
    // Evaluated once, so the targets do not follow later changes of the condition.
    const bool on = m_ScriptableCondition->Eval();
    for (const Ref<SceneObject>& object : m_TargetGameObjects)
        if (object) object->SetActive(on);
    for (const Ref<Component>& component : m_TargetComponents)
        if (component) component->SetEnabled(on);
}

void RendererEnableToggle::Awake() {
    // Adds to whatever the list already holds.
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>()) m_Renderers.push_back(renderer);
    // Brings the renderers into the initial state now; Update() touches them only when the state
    // flips.
    Apply();
}

void RendererEnableToggle::Apply() {
    for (const Ref<Renderer>& renderer : m_Renderers)
        if (renderer) renderer->SetEnabled(isRendererEnabled);
}

void RendererEnableToggle::Update() {
    m_PassTime += Time::delta();
    // The time must be exceeded, not just reached. With enableTime 2 and frames of 0.5 seconds,
    // the renderers go off after 2.5 seconds.
    if (m_PassTime <= (isRendererEnabled ? enableTime : disableTime)) return;
    isRendererEnabled = !isRendererEnabled;
    // Drops the overshoot instead of carrying it into the next phase.
    m_PassTime = 0;
    Apply();
}

DelayGameObjectSetActiveModule::DelayGameObjectSetActiveModule(Action onDespawnAction, UpdateFunc onUpdateFunc) {
    auto set = [](bool on) {
        // The returned action captures the state by value, so it stays valid after the constructor
        // has returned.
        return [on](Ref<SceneObject>& object) {
            if (object) object->SetActive(on);
        };
    };
    m_OnSpawnAction = set(false);
    m_OnStartAction = set(true);
    m_OnUpdateFunc = std::move(onUpdateFunc);
    // Hides the object first, so the caller's action receives it inactive. That action may be
    // empty, and it also runs if the object is gone.
    m_OnDespawnAction = [hide = set(false), despawn = std::move(onDespawnAction)](Ref<SceneObject>& object) {
        hide(object);
        if (despawn) despawn(object);
    };
}

void DelayGameObjectSetActiveModule::Spawn(float delay, float duration, const Vec3& playPos, SceneObject& effectInst) {
    // Placed before the base class takes over, so that the object is in position by the time it is
    // shown.
    effectInst.transform().SetPosition(playPos);
    RunnableActionModule::Spawn(delay, duration, &effectInst);
}

void RuntimeComponent::Load(const std::string& className) {
    // Set before the lookup, so it also holds after a name that matches no type.
    m_loadFlag = RuntimeComponentLoadFlag::Loaded;
    // A name passed by the caller takes precedence over the stored one.
    const std::string& name = className.empty() ? m_loadClassName : className;
    if (const Type* type = Type::Find(name))
        m_loadedComponent = &sceneObject().AddComponent(*type);
    else
        LogError("there is no component \"{}\" to load", name);
}

}  // namespace client
