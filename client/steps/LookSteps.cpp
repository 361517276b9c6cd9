// Steps that change the creature's appearance: after-images, effects of buffs, and fades by shader. A fade continues
// even if the action graph that started it is stopped.

#include "client/action/ActionKind.h"
#include "client/actor/ghosts/EffectGhostMotion.h"
#include "client/entity/control/BufferControl.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/BufferModel.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/steps/Steps.h"
#include "engine/core/Leads.h"
#include "engine/core/Time.h"

namespace client {
namespace {

class GhostMotionAction : public Action {
public:
    float ghostMeshGenerateInterval = 0.1f, ghostMeshLifeTime = 1;
    Color ghostColor = Color::white;
    bool onlyOnPlayerAvatar = false;  // true: only the local player and, despite the name, its pet get after-images
    int ghostMeshMaxPerRenderer = 8;
    bool stopGenerateGhostWhenComplete = true;
    GhostMotionMode ghostMotionMode = GhostMotionMode::Tail;
    float ghostTailDistance = 0.5f, ghostMotionDuration = 1;
    std::vector<eRenderBody> includeParts = {eRenderBody::eBody};
    BOOST_DESCRIBE_CLASS(GhostMotionAction, (Action),
                         (ghostMeshGenerateInterval, ghostMeshLifeTime, ghostColor, onlyOnPlayerAvatar,
                          ghostMeshMaxPerRenderer, stopGenerateGhostWhenComplete, ghostMotionMode, ghostTailDistance,
                          ghostMotionDuration, includeParts),
                         (), ())

private:
    void Show() {
        auto& ghosts = m_Creature->sceneObject().GetOrAddComponent<EffectGhostMotion>();
        ghosts.ghostMeshGenerateInterval = ghostMeshGenerateInterval;
        ghosts.ghostMeshLifeTime = ghostMeshLifeTime;
        ghosts.ghostColor = ghostColor;
        ghosts.includeParts = includeParts;
        ghosts.ghostMaxPerRenderer = ghostMeshMaxPerRenderer;
        ghosts.SetEnabled(true);
        using enum GhostMotionMode;
        if (ghostMotionMode == Once || ghostMotionMode == OnceTail) ghosts.ghostMotionDuration = ghostMotionDuration;
        if (ghostMotionMode == Tail || ghostMotionMode == OnceTail) ghosts.ghostTailDistance = ghostTailDistance;
        ghosts.Play(ghostMotionMode);
    }
    ActionStatus OnUpdate() override {
        const bool isOurs = m_Creature->IsEntityOf(TYPE_MAIN_PLAYER) || m_Creature->IsEntityOf(TYPE_PLAYER_PET);
        if (isOurs || !onlyOnPlayerAvatar) Show();
        return ActionStatus::Success;
    }
    void OnActionRunnerComplete() override {
        auto* ghosts = stopGenerateGhostWhenComplete ? m_Creature->GetComponent<EffectGhostMotion>() : nullptr;
        if (ghosts) ghosts->ghostMaxPerRenderer = 0;
    }
};

// Shows the effects of a buff without adding it to the creature.
class EnableBuffAction : public Action {
public:
    int BuffID = 0;
    bool RemoveOnComplete = true;
    eTriggerStage TriggerStage = eTriggerStage::eAwake;
    BOOST_DESCRIBE_CLASS(EnableBuffAction, (Action), (BuffID, RemoveOnComplete, TriggerStage), (), ())

private:
    void Begin() {
        const buffconfig* config = BufferModel::Instance().GetBuffer(BuffID);
        if (!config) return;
        buff_ = BufferControl::GenerateClientBufferHandle();
        m_Creature->stateEffect()->StartBuff(buff_, config, true, 0, 0, false);
        m_Creature->stateEffect()->AddConstantEffect(buff_, *config);
    }
    void OnAwake() override {
        buff_ = 0;
        if (TriggerStage == eTriggerStage::eAwake) Begin();
    }
    void OnStart() override {
        if (TriggerStage == eTriggerStage::eStart) Begin();
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
    void OnActionRunnerComplete() override {
        const int64_t buff = std::exchange(buff_, 0);
        if (buff == 0 || !RemoveOnComplete) return;
        m_Creature->stateEffect()->EndBuff(buff);
        m_Creature->stateEffect()->RemoveConstantEffect(buff);
    }

    int64_t buff_ = 0;
};

// ---- fades

// Base class of steps that fade the creature in. They take as long as the fade, measured in the creature's local time.
class FadingInAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(FadingInAction, (Action), (), (), ())

protected:
    void LastFor(float seconds) {
        duration_ = seconds;
        passed_ = 0;
    }
    ActionStatus OnUpdate() override {
        passed_ += m_Creature->localDeltaTime();
        return passed_ > duration_ ? ActionStatus::Success : ActionStatus::Running;
    }

private:
    float duration_ = 0, passed_ = 0;
};

// Fades the creature in from the start of the run, wherever the node is in the graph, so that it isn't visible before.
class FadeInShaderAction : public FadingInAction {
public:
    ActionVariable<float> Duration, FadeInTime;  // in seconds; the longer one is used
    bool GridFadeIn = false;
    BOOST_DESCRIBE_CLASS(FadeInShaderAction, (FadingInAction), (Duration, FadeInTime, GridFadeIn), (), ())

private:
    void OnAwake() override {
        const float seconds = std::max(Duration.Get(), FadeInTime.Get());
        LastFor(seconds);
        if (GridFadeIn)
            m_Creature->stateEffect()->EnableGridFadeIn(seconds, true);
        else
            m_Creature->stateEffect()->EnableFadeIn(seconds, true);
    }
};

class ReappearShaderAction : public FadingInAction {
public:
    float Duration = 0;
    Color EdgeColor = Color::white;
    float EdgeWidth = 0.2f;
    BOOST_DESCRIBE_CLASS(ReappearShaderAction, (FadingInAction), (Duration, EdgeColor, EdgeWidth), (), ())

private:
    void OnAwake() override {
        LastFor(Duration);
        m_Creature->stateEffect()->EnableReappear(Duration, EdgeColor, EdgeWidth);
    }
};

// Base class of steps that fade the creature out; it stays invisible afterwards. They take as long as the fade,
// measured in game time.
class FadingOutAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(FadingOutAction, (Action), (), (), ())

protected:
    void LastFor(float seconds) { end_ = Time::exactTime() + seconds; }
    ActionStatus OnUpdate() override {
        return end_ < Time::exactTime() ? ActionStatus::Success : ActionStatus::Running;
    }

private:
    double end_ = 0;
};

class FadeOutShaderAction : public FadingOutAction {
public:
    ActionVariable<int> Duration;  // in milliseconds
    bool GridFadeOut = false;      // true: fades in a grid of holes; the creature is visible again afterwards
    BOOST_DESCRIBE_CLASS(FadeOutShaderAction, (FadingOutAction), (Duration, GridFadeOut), (), ())

private:
    void OnStart() override {
        const float seconds = float(Duration) * 0.001f;
        LastFor(seconds);
        if (GridFadeOut)
            m_Creature->stateEffect()->EnableGridFadeOut(seconds, true, false);
        else
            m_Creature->stateEffect()->EnableFadeOut(seconds, true, false);
    }
};

class DissolveShaderAction : public FadingOutAction {
public:
    float Duration = 0;
    Color EdgeColor = Color::white;  // not used, like EdgeWidth
    float EdgeWidth = 0.2f;
    BOOST_DESCRIBE_CLASS(DissolveShaderAction, (FadingOutAction), (Duration, EdgeColor, EdgeWidth), (), ())

private:
    void OnStart() override {
        LastFor(Duration);
        m_Creature->stateEffect()->EnableDissolve(Duration, false);
    }
};

}  // namespace

void RegisterLookSteps() {
    RegisterAction<GhostMotionAction>(ActionType::GhostMotion);
    RegisterAction<EnableBuffAction>(ActionType::EnableBuff);
    Leads<EnableBuffAction>("buff", {"BuffID"});
    RegisterAction<FadeInShaderAction>(ActionType::FadeInShader);
    RegisterAction<FadeOutShaderAction>(ActionType::FadeOutShader);
    RegisterAction<DissolveShaderAction>(ActionType::DissolveShader);
    RegisterAction<ReappearShaderAction>(ActionType::ReappearShader);
}

}  // namespace client
