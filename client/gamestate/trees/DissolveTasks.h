// Tasks that dissolve a model behind a glowing edge, or make it reappear. A model that returns to its pool is restored.
#pragma once

#include "client/effects/material/RendererProxy.h"
#include "engine/behaviour/BehaviourTree.h"
#include "engine/math/Color.h"

namespace client {

class DissolveTask : public Task {
public:
    float Duration = 0;  // seconds
    Color EdgeColor = Color::white;
    float EdgeWidth = 0.2f;
    BOOST_DESCRIBE_CLASS(DissolveTask, (Task), (Duration, EdgeColor, EdgeWidth), (), ())

protected:
    // Returns the dissolve shader. Returns null and logs an error if the content has no such shader.
    static Shader* FindShader();
    // Applies the dissolve shader. The model appears by itself within `seconds` from now; if that is 0, the property
    // `_DissolvePercent` controls it.
    void Show(RendererProxy& proxy, Shader& shader, bool saveShader, float seconds) const;
};

// Dissolves the target object with everything below it, except for its shadow.
class Dissolve_Real : public DissolveTask {
public:
    TreeValue target;
    bool bStop = false;  // at the end, deactivates the object and restores its materials

    void Begin() override;
    TaskStatus Tick() override;

    BOOST_DESCRIBE_CLASS(Dissolve_Real, (DissolveTask), (target, bStop), (), ())

private:
    void SetupDissolve(SceneObject& body);
    void GiveLookBack();

    float _passTime = 0;
    // the dissolving renderers; nullopt if no dissolve is running
    std::optional<std::vector<RendererProxyPtr>> materials;
    std::vector<std::shared_ptr<RendererProxy>> own_;  // proxies created for renderers that belong to no model
};

// Makes the body of the tree's actor reappear.
class ReappearShader : public DissolveTask {
public:
    void Begin() override;
    TaskStatus Tick() override { return isShown_ ? TaskStatus::Success : TaskStatus::Failure; }

    BOOST_DESCRIBE_CLASS(ReappearShader, (DissolveTask), (), (), ())

private:
    bool isShown_ = false;
};

}  // namespace client
