#include "client/assets/pools/PooledComponentStates.h"

#include "client/common/TransformUtil.h"
#include "engine/core/Type.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace client {
namespace {

// Returns the components whose classes belong to the game, not to the engine.
std::vector<Component*> Scripts(const SceneObject& object) {
    std::vector<Component*> all = object.GetComponentsInChildren<Component>(true);
    std::erase_if(all, [](Component* each) { return each->type().fullName.starts_with("engine."); });
    return all;
}

template <class T>
void Append(std::vector<Ref<T>>& list, const std::vector<T*>& found) {
    list.insert(list.end(), found.begin(), found.end());
}

}  // namespace

// ---- GameObjectSpawnHandler

void GameObjectSpawnHandler::Collect(const SceneObject& object) {
    m_ComponentState.clear();
    for (auto* each : object.GetComponentsInChildren<ParticleSystem>(true))
        m_ComponentState.push_back({each, each->emission});
    auto add = [this](const auto& found) {
        for (Component* each : found) m_ComponentState.push_back({each, each->enabled()});
    };
    add(object.GetComponentsInChildren<Animator>(true));
    add(object.GetComponentsInChildren<MeshRenderer>(true));
    add(object.GetComponentsInChildren<SkinnedMeshRenderer>(true));
    std::vector<Component*> scripts = Scripts(object);
    // This component is left out, since it enables and disables its particle systems itself.
    const Type* controller = Type::Find("ParticleSystemController");
    std::erase_if(scripts, [&](Component* each) { return controller && each->type().Is(*controller); });
    add(scripts);
}

void GameObjectSpawnHandler::Spawn() {
    for (const ComponentState& state : m_ComponentState) {
        if (!state.component) continue;
        if (auto* particles = dynamic_cast<ParticleSystem*>(state.component.get())) {
            if (!state.initialState) continue;
            particles->emission = true;
            particles->Play();
        } else if (auto* animator = dynamic_cast<Animator*>(state.component.get())) {
            animator->SetEnabled(true);
            animator->Rebind();
        } else {
            state.component->SetEnabled(state.initialState);
        }
    }
}

void GameObjectSpawnHandler::Despawn() {
    for (const ComponentState& state : m_ComponentState) {
        if (!state.component) continue;
        if (auto* particles = dynamic_cast<ParticleSystem*>(state.component.get())) {
            particles->emission = particles->playOnAwake = false;
            particles->Stop();
        } else {
            state.component->SetEnabled(false);
        }
    }
}

// ---- PooledRenderableCache

void PooledRenderableCache::OnCreate(const SceneObject& object, const What& what) {
    m_What = what;
    if (what.particles)
        for (auto* each : object.GetComponentsInChildren<ParticleSystem>(true))
            m_ParticleSystemCache.emplace_back(
                each, what.particlesByActive ? each->sceneObject().activeSelf() : each->playOnAwake);
    if (what.animators)
        for (auto* each : object.GetComponentsInChildren<Animator>(true))
            m_AnimatorCache.emplace_back(
                each, what.playAnimators && each->layerCount() > 0 ? each->GetCurrentState(0).fullPathHash : 0);
    if (what.scripts) Append(m_BriskBehaviourCache, Scripts(object));
}

void PooledRenderableCache::OnDespawn() {
    for (auto& [animator, state] : m_AnimatorCache)
        if (animator) animator->SetEnabled(false);
    for (auto& [particles, flag] : m_ParticleSystemCache) {
        if (!particles) continue;
        if (m_What.particlesByActive) {
            particles->sceneObject().SetActive(false);
        } else {
            if (particles->isPlaying()) particles->Stop(false, true);
            particles->playOnAwake = false;
        }
    }
    for (const Ref<Component>& script : m_BriskBehaviourCache)
        if (script) script->SetEnabled(false);
}

void PooledRenderableCache::OnRespawn() {
    for (auto& [animator, state] : m_AnimatorCache) {
        if (!animator) continue;
        animator->SetEnabled(true);
        if (state != 0) animator->Play(state, 0, 0);
    }
    for (auto& [particles, flag] : m_ParticleSystemCache) {
        if (!particles) continue;
        if (m_What.particlesByActive) {
            particles->sceneObject().SetActive(flag);
        } else {
            if (!particles->isPlaying()) particles->Play(false);
            particles->playOnAwake = flag;
        }
    }
    for (const Ref<Component>& script : m_BriskBehaviourCache)
        if (script) script->SetEnabled(true);
}

void PooledRenderableCache::OnRecycle() {
    m_ParticleSystemCache.clear();
    m_AnimatorCache.clear();
    m_BriskBehaviourCache.clear();
}

// ---- PooledComponentCache

void PooledComponentCache::OnCreate(const Component& component) {
    if (!m_IsCachedFromEditor) AddAnimator(component);
}

void PooledComponentCache::OnDestroy() {
    if (!m_IsCachedFromEditor) m_UpdatingAnimators.clear();
}

void PooledComponentCache::SetEnable(bool flag) {
    for (const Ref<Animator>& animator : m_UpdatingAnimators) {
        if (!animator) continue;
        animator->SetEnabled(flag);
        if (flag) CommonHelper::ResetAnimatorParameters(*animator);
    }
    for (const Ref<Component>& script : m_UpdatingBriskBehaviour)
        if (script) script->SetEnabled(flag);
    for (const Ref<ParticleSystem>& particles : m_UpdatingParticleSystem)
        if (particles) flag ? particles->Play() : particles->Stop();
}

void PooledComponentCache::AddBriskScript(const Component& component) {
    for (Component* script : Scripts(component.sceneObject()))
        if (script->type().hooks != 0) m_UpdatingBriskBehaviour.emplace_back(script);
}
void PooledComponentCache::AddParticleSystem(const Component& component) {
    Append(m_UpdatingParticleSystem, component.sceneObject().GetComponentsInChildren<ParticleSystem>(true));
}
void PooledComponentCache::AddAnimator(const Component& component) {
    Append(m_UpdatingAnimators, component.sceneObject().GetComponentsInChildren<Animator>(true));
}
void PooledComponentCache::OnInitializeEditorOnly(const Component& component) {
    AddBriskScript(component);
    AddParticleSystem(component);
    AddAnimator(component);
    m_IsCachedFromEditor = true;
}

}  // namespace client
