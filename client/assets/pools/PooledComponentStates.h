// For pooled objects that stay active when they go back: what moves and shows on them is switched off, and on again as
// it was. Each of the three looks at the object and all below it once.
//
//     GameObjectSpawnHandler states;
//     states.Collect(lamp);        // when it is made
//     states.Despawn();            // it goes back
//     states.Spawn();              // its next use
#pragma once

#include "client/assets/pools/ObjectPool.h"
#include "engine/animation/Animator.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

// Everything begins anew as it was when it was collected.
class GameObjectSpawnHandler {
public:
    void Collect(const SceneObject& object);
    void Spawn();
    void Despawn();

private:
    struct ComponentState {
        Ref<Component> component;
        bool initialState;  // on; of particles: emitting
    };
    std::vector<ComponentState> m_ComponentState;
};

// Particles, animators and scripts, as far as asked for. Animators may go on with the state that they were made in.
class PooledRenderableCache final : public IRecyclable {
public:
    struct What {
        bool particles = true, animators = true, playAnimators = false, scripts = true;
        // Particles go by switching their objects; else they are stopped and cleared.
        bool particlesByActive = false;
    };
    void OnCreate(const SceneObject& object, const What& what);
    void OnDespawn();
    void OnRespawn();
    void OnRecycle() override;

private:
    What m_What;
    std::vector<std::pair<Ref<ParticleSystem>, bool>> m_ParticleSystemCache;  // active, or plays when switched on
    std::vector<std::pair<Ref<Animator>, int>> m_AnimatorCache;               // the state's hash
    std::vector<Ref<Component>> m_BriskBehaviourCache;
};

// What costs time each frame. The lists may come with the template; then only they count.
class PooledComponentCache {
public:
    bool m_IsCachedFromEditor = false;
    std::vector<Ref<Component>> m_UpdatingBriskBehaviour;
    std::vector<Ref<ParticleSystem>> m_UpdatingParticleSystem;
    std::vector<Ref<Animator>> m_UpdatingAnimators;

    void OnCreate(const Component& component);
    void OnDestroy();
    void SetEnable(bool flag);  // animators begin with their parameters' defaults

    void AddBriskScript(const Component& component);  // those with frame hooks
    void AddParticleSystem(const Component& component);
    void AddAnimator(const Component& component);
    void OnInitializeEditorOnly(const Component& component);

    BOOST_DESCRIBE_CLASS(PooledComponentCache, (),
                         (m_IsCachedFromEditor, m_UpdatingBriskBehaviour, m_UpdatingParticleSystem,
                          m_UpdatingAnimators),
                         (), ())
};

}  // namespace client
