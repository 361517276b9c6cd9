// A creature as the rest of the client sees it: a player, a monster, a pet, whatever lives in the world. Effects,
// skills, rules and configuration ask it and act on it through this. Every answer has a harmless default, so that each
// of them can be tried on a stand-in.
//
//     if (ICreature* owner = collider.GetComponent<ICreature>()) owner->CommandAny(actionID, 0);
//
// Creatures are reused: who remembers one keeps its CreaturePtr, scripts its `objectLookupID`.
#pragma once

#include "client/entity/looks/eOutfitParts.h"
#include "client/frame/ObjectLookup.h"
#include "engine/core/Asset.h"
#include "engine/math/Vec.h"

namespace engine {
class Transform;
}

namespace client {

class EntityAttribute;
class EntityLODSettingData;
class IAddonEnableData;
class TransformHook;
struct monsterconfig;

// Why a creature is drawn whatever its distance and the number of others.
enum class DontCullFlag { DontCullPlayer = 1, DontCullSelected = 2, DontCullHook = 4 };
enum class PET_KIND { None = -1, ePET = 0, eHunShi = 1, eFollower1 = 2, eFollower2 = 3 };

class ICreature : public IObjectLookupItem {
public:
    using EngineObject = void;
    virtual ~ICreature() = default;

    // The living, by the numbers that scripts hold.
    static ObjectLookup<ICreature>& sLookup();

    // Who it is
    virtual int entityType() const { return 0; }
    virtual int64_t handle() const { return 0; }
    virtual int64_t entityID() const { return 0; }  // the id of its configuration
    virtual const EntityAttribute* EntityAttr() const { return nullptr; }
    virtual int GetAttrInt(int attributeID) const { return 0; }
    virtual const monsterconfig* monsterConfig() const { return nullptr; }  // of monsters only
    virtual PET_KIND petKind() const { return PET_KIND::None; }
    virtual int campValue() const { return 0; }
    // By the two camps; a kind may know better.
    virtual bool IsEnemy(const ICreature& other) const;
    virtual bool IsFriendly(const ICreature& other) const;

    // How it is
    virtual bool isAwakeState() const { return false; }
    virtual bool isSwinScene() const { return false; }
    virtual bool isOnTrain() const { return false; }
    // The level of detail it is drawn at.
    virtual const EntityLODSettingData* lodSetting() const { return nullptr; }

    // Its body. Effects on it reach the model through the builder; both are there from the time it has an actor.
    virtual bool hasActor() const { return false; }
    virtual std::shared_ptr<IAddonEnableData> modelBuilder() const { return nullptr; }
    virtual Transform* thisTransform() const { return nullptr; }
    virtual Transform* cameraFollowTarget() const { return nullptr; }
    virtual Vec3 GetHitMassCenter() const { return {}; }
    virtual Vec3 localHitMassCenter() const { return {}; }
    virtual Vec3 FloatingTextPosition() const { return {}; }
    virtual bool IsInHitMassRadius(const Vec3& pos) const { return false; }
    virtual bool hasEntityCollider3D() const { return false; }
    // True at most once in the configured time.
    virtual bool IsEnableCollideEffect() { return false; }

    // Appearance objects by model id; 0 removes.
    virtual void ChangeLook(eOutfitParts::Part look, int id, bool changeImmediately = false) {}
    virtual void ChangeFlowObject(int flowObjectType, int id, bool changeImmediately) {}

    // Animation
    virtual void RunAnimator(int animationID, bool leaveState, float playSpeed) {}
    virtual void RunAnimatorIdle() {}
    virtual void SetAnimatorPose(int poseID, bool trigger) {}
    virtual void PushAnimatorPose(int poseID, int priority, const Strong<Asset>& poseHeightOffset, bool trigger) {}
    virtual void SetAnimatorHighestPriorityPose(bool trigger) {}
    virtual void SetAnimatorFlag(int flag) {}
    virtual void SetAnimationTrigger() {}

    // Runs an action; answers the command's number.
    virtual int CommandAny(int id, int p) { return 0; }

    virtual void SetRendererLayerVisible(bool value, bool deselectWithDisable) {}
    virtual void SetDontCullFlag(DontCullFlag reason, bool value) {}

    // Carries another creature at a named point of its body, between two actions.
    virtual bool Hook(int srcActionID, ICreature& destination, int dstActionID, const std::string& hardPoint) {
        return false;
    }
    // It is carried, and let go.
    virtual void OnHook(TransformHook& hook, ICreature& owner) {}
    virtual void OnUnHook(ICreature& owner) {}
};

}  // namespace client
