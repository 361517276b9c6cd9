// Steps that play and stop effects. The handle of an effect is stored in a variable, so that other steps of the run can
// stop it, animate it or let it bend the grass.

#include "client/action/ActionKind.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/common/PlayableLOD.h"
#include "client/effects/flight/EffectMoveBase.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/IEntityWorld.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/render/grass/ForceMapRenderer.h"
#include "client/steps/Steps.h"
#include "engine/core/Leads.h"

namespace client {
namespace {

enum class eEffectGUIDAccessor : int32_t {
    None = 0,
    Set = 1,  // plays a new effect, which other steps can find by `EffectGUID`
    Get = 2   // uses the effect that is already playing under `EffectGUID`
};
BOOST_DESCRIBE_ENUM(eEffectGUIDAccessor, None, Set, Get)

enum class PositionMode : int32_t { None = 0, ColliderBased = 1 };
BOOST_DESCRIBE_ENUM(PositionMode, None, ColliderBased)

// How the effect's quality level is derived from the creature's; `Lower` is one level below it.
enum class EffectLODOverriderMode : int32_t { DontChange = 0, Lower = 1, Lowest = 2, Highest = 3 };
BOOST_DESCRIBE_ENUM(EffectLODOverriderMode, DontChange, Lower, Lowest, Highest)

enum class ForceMapMode : int32_t { None = 0, Circle = 1 };
BOOST_DESCRIBE_ENUM(ForceMapMode, None, Circle)

IEffectManager& Effects() {
    return *EffectSystemLocator::effectManager;
}
EffectObjectBase* Find(int handle) {
    return handle == 0 ? nullptr : Effects().FindEffect(handle);
}
void Sleep(int handle) {
    if (EffectObjectBase* effect = Find(handle)) effect->RequestSleep(true);
}

// ---- playing effects

// Plays an effect at a node of the creature's model.
class PlayEffectBaseAction : public Action {
public:
    ActionVariable<int> EffectHandle, EffectID;
    ActionVariable<std::string> EffectGUID;
    Vec3 Position;
    std::string EffectHPName;
    float DelayRemoveTime = 0;  // if above 0, the step takes that many seconds and then ends the effect
    bool RemoveWhenComplete = false;
    // Quality level from 0 (lowest) to 3 (best). -1: the creature's level or, for effects elsewhere, the best one.
    int EffectLODLevel = -1;
    eEffectGUIDAccessor EffectGUIDAccessor = eEffectGUIDAccessor::None;
    std::string BallisticsName;
    int BallisticsIndex = 0;
    BOOST_DESCRIBE_CLASS(PlayEffectBaseAction, (Action),
                         (EffectHandle, EffectID, EffectGUID, Position, EffectHPName, DelayRemoveTime,
                          RemoveWhenComplete, EffectLODLevel, EffectGUIDAccessor, BallisticsName, BallisticsIndex),
                         (), ())

protected:
    int GetEffectID() const {
        const auto* skills = m_Creature->FindModule<CreatureSkills>();
        return skills ? skills->GetEffectID(EffectID) : EffectID.Get();
    }
    virtual void Play() {
        EffectObject* effect = nullptr;
        const int level = EffectLODLevel == -1 ? m_Creature->effectQualityLevel() : EffectLODLevel;
        if (m_Creature->SpawnAndAttachEffect(GetEffectID(), level, Position, EffectHPName, effect))
            EffectHandle = effect->Handle();
    }
    // Called if the effect manager will end the effect: this step then neither waits for the end nor ends the effect
    // itself.
    void LeaveRemoval() { timeLeft_ = -1; }

    void OnStart() override {
        timeLeft_ = DelayRemoveTime > 0 ? DelayRemoveTime : -1;
        Play();
    }
    ActionStatus OnUpdate() override {
        if (timeLeft_ < 0) return ActionStatus::Success;
        timeLeft_ -= m_Creature->localDeltaTime();
        if (timeLeft_ >= 0) return ActionStatus::Running;
        Sleep(EffectHandle);
        return ActionStatus::Success;
    }
    void OnActionRunnerComplete() override {
        if (RemoveWhenComplete) Sleep(EffectHandle);
    }

private:
    float timeLeft_ = -1;  // seconds until the step ends the effect; below 0: it doesn't end it
};

class PlayEffectOnGameObjectAction : public PlayEffectBaseAction {
public:
    ActionVariable<Ref<engine::SceneObject>> InputGameObject;
    BOOST_DESCRIBE_CLASS(PlayEffectOnGameObjectAction, (PlayEffectBaseAction), (InputGameObject), (), ())

private:
    void Play() override {
        const Ref<engine::SceneObject> parent = InputGameObject;
        EffectObject* effect = nullptr;
        if (parent && Effects().SpawnAndAttachEffect(GetEffectID(), AssetBundleNameLOD::MaxIfNone(EffectLODLevel),
                                                     *parent, Position, EffectHPName, effect))
            EffectHandle = effect->Handle();
    }
};

class PlayEffectOnPositionAction : public PlayEffectBaseAction {
public:
    BOOST_DESCRIBE_CLASS(PlayEffectOnPositionAction, (PlayEffectBaseAction), (), (), ())

private:
    void Play() override {
        EffectObject* effect = nullptr;
        if (Effects().PlayEffect(effect, GetEffectID(), AssetBundleNameLOD::MaxIfNone(EffectLODLevel), Position))
            EffectHandle = effect->Handle();
    }
};

// Plays an effect on the creature. `RemoveWhenComplete` has no effect here: an effect that doesn't end by itself needs a
// `StopEffect` with the same `EffectHandle`, which also ends it if the graph is stopped before that step.
class PlayEffectOnSelfActorAction : public PlayEffectBaseAction {
public:
    bool IsPositionOnly = false;  // doesn't follow the creature
    bool FollowParent = false;    // moves along the path named in `BallisticsName`
    bool UnFollowParentWhenComplete = false;
    PositionMode positionMode = PositionMode::None;
    PlayableLOD lowestLOD = PlayableLOD::Lowest;
    EffectLODOverriderMode effectLODOverriderMode = EffectLODOverriderMode::DontChange;
    BOOST_DESCRIBE_CLASS(PlayEffectOnSelfActorAction, (PlayEffectBaseAction),
                         (IsPositionOnly, FollowParent, UnFollowParentWhenComplete, positionMode, lowestLOD,
                          effectLODOverriderMode),
                         (), ())

private:
    void Play() override {
        if (EntityDefines::IsSkillEffectDisabled(*m_Creature) || !IsPlayable(lowestLOD)) return;
        EffectObject* effect = Obtain();
        if (!effect) return;
        EffectHandle = effect->Handle();
        if (m_Creature->entityWorld()) m_Creature->entityWorld()->SaveEffectResoure(effect->Handle());
        Attach(*effect);
    }

    EffectObject* Obtain() {
        if (EffectGUIDAccessor == eEffectGUIDAccessor::Get)
            return dynamic_cast<EffectObject*>(Effects().FindEffectByUserID(*m_Creature, EffectGUID, 0));
        const bool isNamed = EffectGUIDAccessor == eEffectGUIDAccessor::Set;
        const int level = isNamed ? m_Creature->effectQualityLevel() : OwnLevel();
        EffectObject* effect = nullptr;
        if (level == -1 || !Effects().PlayEffect(effect, GetEffectID(), level, m_Creature->entityEffectRenderLayer()))
            return nullptr;
        if (isNamed) effect->userID = EffectSystemLocator::GenerateUserID(*m_Creature, EffectGUID, 0);
        if (isNamed && DelayRemoveTime > 0) {
            Effects().StopEffect(effect->Handle(), DelayRemoveTime);
            LeaveRemoval();
        }
        return effect;
    }
    int OwnLevel() const {
        const int level = m_Creature->effectQualityLevel();
        if (level == -1) return level;
        const int number = level == AssetBundleNameLOD::MAX_QUALITY ? OptionInterface::qualitySettingsMaxLevel : level;
        switch (effectLODOverriderMode) {
            case EffectLODOverriderMode::Lower:
                return std::max(number - 1, 0);
            case EffectLODOverriderMode::Lowest:
                return 0;
            case EffectLODOverriderMode::Highest:
                return AssetBundleNameLOD::MAX_QUALITY;
            default:
                return level;
        }
    }

    void Attach(EffectObject& effect) {
        Vec3 offset = Position;
        if (const ColliderModule* body = m_Creature->FindModule<ColliderModule>();
            body && positionMode == PositionMode::ColliderBased) {
            const Vec3 size = body->capsuleCollider().bounds().size();
            offset = {offset.x * size.x, offset.y * size.y, offset.z * size.z};
        }
        if (IsPositionOnly)
            m_Creature->AttachEffectPositionOnly(effect, EffectHPName, offset);
        else if (FollowParent)
            m_Creature->AttachEffectFollowParent(effect, BallisticsName, BallisticsIndex);
        else
            m_Creature->AttachEffectToAttachment(effect, EffectHPName, offset, AttachToAttachmentFailedAction::Destroy);
    }
    void OnActionRunnerComplete() override {
        EffectObjectBase* effect = UnFollowParentWhenComplete ? Find(EffectHandle) : nullptr;
        if (!effect) return;
        if (FollowParent)
            effect->DetachMovement();
        else
            Effects().Detaching(effect->transform());
    }
};

// Plays an effect one metre in front of the camera.
class PlayEffectOnCameraAction : public Action {
public:
    ActionVariable<int> EffectHandle, EffectID;
    int EffectLODLevel = -1;  // see PlayEffectBaseAction
    BOOST_DESCRIBE_CLASS(PlayEffectOnCameraAction, (Action), (EffectHandle, EffectID, EffectLODLevel), (), ())

private:
    ActionStatus OnUpdate() override {
        Camera* eye = MapCameraLocator::mainMapCamera();
        EffectObject* effect = nullptr;
        if (!eye || !Effects().PlayEffect(effect, EffectID, AssetBundleNameLOD::MaxIfNone(EffectLODLevel)))
            return ActionStatus::Success;
        EffectHandle = effect->Handle();
        effect->transform().SetParent(&eye->transform());
        effect->transform().SetLocalPosition({0, 0, 1});
        return ActionStatus::Success;
    }
};

// ---- controlling effects

class StopEffectAction : public Action {
public:
    ActionVariable<int> EffectHandle;
    bool RemoveWhenComplete = true, StopEffectMovement = false, DestroyEffect = true;
    BOOST_DESCRIBE_CLASS(StopEffectAction, (Action),
                         (EffectHandle, RemoveWhenComplete, StopEffectMovement, DestroyEffect), (), ())

private:
    void Stop() {
        const int handle = EffectHandle;
        if (handle == 0) return;
        if (EffectObjectBase* effect = Find(handle)) {
            auto* movement = StopEffectMovement ? effect->GetComponent<EffectMoveBase>() : nullptr;
            if (movement) movement->Stop();
            if (DestroyEffect) effect->RequestSleep(true);
        }
        EffectHandle = 0;
    }
    ActionStatus OnUpdate() override {
        Stop();
        return ActionStatus::Success;
    }
    void OnActionRunnerComplete() override {
        if (RemoveWhenComplete) Stop();
    }
};

// Plays an animation of the effect in EffectHandle. This happens before the first step of the action graph, so a step
// of the same graph can't provide the handle.
class RunEffectAnimatorAction : public Action {
public:
    ActionVariable<int> EffectHandle, AnimationID;
    bool isTrigger = false;
    BOOST_DESCRIBE_CLASS(RunEffectAnimatorAction, (Action), (EffectHandle, AnimationID, isTrigger), (), ())

private:
    void OnAwake() override {
        if (EffectObjectBase* effect = Find(EffectHandle)) effect->SetAnimatorState(AnimationID, isTrigger);
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

// Bends the grass at the position of an effect, or at the creature's position if no effect is given.
class AddForceMapImpactAction : public Action {
public:
    ActionVariable<int> EffectHandle;
    ForceMapMode forceMapMode = ForceMapMode::None;
    float forceMapLifetime = 0, forceMapRadius = 0, forceMapTail = 0;
    Ease forceMapEase = Ease::Linear;
    bool forceMapPlayerOnly = false;
    BOOST_DESCRIBE_CLASS(AddForceMapImpactAction, (Action),
                         (EffectHandle, forceMapMode, forceMapLifetime, forceMapRadius, forceMapTail, forceMapEase,
                          forceMapPlayerOnly),
                         (), ())

private:
    void OnStart() override {
        const int handle = EffectHandle;
        const EffectObjectBase* effect = Find(handle);
        if (handle != 0 && !effect) return;
        if (!ForceMapRenderer::isForceMapEnabled() || forceMapMode == ForceMapMode::None) return;
        if (forceMapPlayerOnly && !m_Creature->IsEntityOf(TYPE_MAIN_PLAYER)) return;
        ForceMapRenderer::instance()
            ->AddForceMapImpact(ForceDataType::Footstep, forceMapTail, forceMapRadius, forceMapLifetime, forceMapEase)
            ->UpdatePosition(effect ? effect->transform().position() : m_Creature->GetPosition3D());
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

}  // namespace

void RegisterEffectSteps() {
    RegisterAction<PlayEffectBaseAction>(ActionType::PlayEffectBase);
    Leads<PlayEffectBaseAction>("effect", {"EffectID"});
    Leads<PlayEffectBaseAction>("flight", {"BallisticsName"});
    Leads<PlayEffectBaseAction>("attachment point", {"EffectHPName"});
    RegisterAction<PlayEffectOnSelfActorAction>(ActionType::PlayEffectOnSelfActor);
    RegisterAction<PlayEffectOnGameObjectAction>(ActionType::PlayEffectOnGameObject);
    RegisterAction<PlayEffectOnPositionAction>(ActionType::PlayEffectOnPosition);
    RegisterAction<PlayEffectOnCameraAction>(ActionType::PlayEffectOnCamera);
    Leads<PlayEffectOnCameraAction>("effect", {"EffectID"});
    RegisterAction<StopEffectAction>(ActionType::StopEffect);
    RegisterAction<RunEffectAnimatorAction>(ActionType::RunEffectAnimator);
    RegisterAction<AddForceMapImpactAction>(ActionType::AddForceMapImpact);
}

}  // namespace client
