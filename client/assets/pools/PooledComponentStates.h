// For pooled objects that stay active in their pool: these classes disable their components and restore them for the
// next use. Each class scans the object and its children once.
//
//     GameObjectSpawnHandler states;
//     states.Collect(lamp);        // when the object is created
//     states.Despawn();            // when it returns to the pool
//     states.Spawn();              // when it is used again
#pragma once

#include "client/assets/pools/ObjectPool.h"
#include "engine/animation/Animator.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

// Disables an object's particles, animators, renderers and scripts when it returns to its pool. For the next use,
// restores the state that they had when `Collect` was called.
class GameObjectSpawnHandler {
public:
    void Collect(const SceneObject& object);
    void Spawn();
    void Despawn();

private:
    struct ComponentState {
        Ref<Component> component;
        bool initialState;  // whether the component was enabled or, for a particle system, was emitting
    };
    std::vector<ComponentState> m_ComponentState;
};

// Disables and restores particle systems, animators and scripts, as selected in What. Animators can return to the state
// that they had when the cache was created.
class PooledRenderableCache final : public IRecyclable {
public:
    struct What {
        bool particles = true, animators = true, playAnimators = false, scripts = true;
        // deactivates the objects of particle systems instead of stopping the systems
        bool particlesByActive = false;
    };
    void OnCreate(const SceneObject& object, const What& what);
    void OnDespawn();
    void OnRespawn();
    void OnRecycle() override;

private:
    What m_What;
    // with `particlesByActive`, whether the object was active; otherwise the system's playOnAwake
    std::vector<std::pair<Ref<ParticleSystem>, bool>> m_ParticleSystemCache;
    std::vector<std::pair<Ref<Animator>, int>> m_AnimatorCache;  // hash of the state to restore; 0: none
    std::vector<Ref<Component>> m_BriskBehaviourCache;
};

// Disables and restores the components that cost time in every frame. Their lists can be stored in the template
// (m_IsCachedFromEditor); otherwise, they are filled when the object is created.
class PooledComponentCache {
public:
    bool m_IsCachedFromEditor = false;
    std::vector<Ref<Component>> m_UpdatingBriskBehaviour;
    std::vector<Ref<ParticleSystem>> m_UpdatingParticleSystem;
    std::vector<Ref<Animator>> m_UpdatingAnimators;

    void OnCreate(const Component& component);
    void OnDestroy();
    // Enables or disables all listed components. Animators that are enabled get the initial values of their parameters.
    void SetEnable(bool flag);

    // Adds the scripts of the component's object that have per-frame functions.
    void AddBriskScript(const Component& component);
    void AddParticleSystem(const Component& component);
    void AddAnimator(const Component& component);
    void OnInitializeEditorOnly(const Component& component);

    BOOST_DESCRIBE_CLASS(PooledComponentCache, (),
                         (m_IsCachedFromEditor, m_UpdatingBriskBehaviour, m_UpdatingParticleSystem,
                          m_UpdatingAnimators),
                         (), ())
};

}  // namespace client
