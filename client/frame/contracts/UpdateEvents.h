// The order in which an entity's modules are updated, lowest first. Late updates run after all animation.
#pragma once

namespace client {

struct UpdateEventExecutionOrder {
    static constexpr int assetCacheModule = 100, AIStateManager = 200, commandModule = 300, actionModule = 400,
                         footStepModule = 500, regionAttributeModule = 600, mountModule = 700, stateEffectManager = 800,
                         cullModule = 900, loadModule = 1000, visiblityModule = 1100, refreshAllBodyPartsModule = 1200,
                         currentSelectTargetModule = 1300, actorModule = 2000, appearModule = 3000;
};

namespace EntitySystem::EntityModule {

class IUpdateEvent {
public:
    virtual int executionOrder() const = 0;
    virtual void OnUpdate() = 0;

protected:
    ~IUpdateEvent() = default;
};

class ILateUpdateEvent {
public:
    virtual int executionOrder() const = 0;
    virtual void OnLateUpdate() = 0;

protected:
    ~ILateUpdateEvent() = default;
};

}  // namespace EntitySystem::EntityModule

}  // namespace client
