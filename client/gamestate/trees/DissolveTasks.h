// Bodies that dissolve behind a glowing edge, and take shape again. Models that go back to their pool are whole.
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
    // None, with a line in the log, when the content has no such shader.
    static Shader* FindShader();
    // By itself within `seconds`, from now on; 0: by _DissolvePercent.
    void Show(RendererProxy& proxy, Shader& shader, bool saveShader, float seconds) const;
};

// Everything below an object but its shadow goes.
class Dissolve_Real : public DissolveTask {
public:
    TreeValue target;
    bool bStop = false;  // at the end the object is switched off, and has its own look again

    void Begin() override;
    TaskStatus Tick() override;

    BOOST_DESCRIBE_CLASS(Dissolve_Real, (DissolveTask), (target, bStop), (), ())

private:
    void SetupDissolve(SceneObject& body);
    void GiveLookBack();

    float _passTime = 0;
    std::optional<std::vector<RendererProxyPtr>> materials;  // none: it isn't dissolving
    std::vector<std::shared_ptr<RendererProxy>> own_;        // of renderers that belong to no model
};

// The tree's own body comes back.
class ReappearShader : public DissolveTask {
public:
    void Begin() override;
    TaskStatus Tick() override { return isShown_ ? TaskStatus::Success : TaskStatus::Failure; }

    BOOST_DESCRIBE_CLASS(ReappearShader, (DissolveTask), (), (), ())

private:
    bool isShown_ = false;
};

}  // namespace client
