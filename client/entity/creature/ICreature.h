// The interface by which the rest of the client uses a creature: a player, a monster, a pet or anything else that lives
// in the world. All operations have harmless defaults, so that effects, skills, rules and configuration can be tested
// with a simple stand-in.
//
//     if (ICreature* owner = collider.GetComponent<ICreature>()) owner->CommandAny(actionID, 0);
//
// Creatures are pooled: code that keeps one stores its CreaturePtr, scripts store its `objectLookupID`.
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

// Reasons to draw a creature regardless of its distance and of the limit on visible creatures.
enum class DontCullFlag { DontCullPlayer = 1, DontCullSelected = 2, DontCullHook = 4 };
enum class PET_KIND { None = -1, ePET = 0, eHunShi = 1, eFollower1 = 2, eFollower2 = 3 };

class ICreature : public IObjectLookupItem {
public:
    using EngineObject = void;
    virtual ~ICreature() = default;

    // All creatures that are in use, by the ids that scripts hold (`objectLookupID`).
    static ObjectLookup<ICreature>& sLookup();

    // Identity
    virtual int entityType() const { return 0; }
    virtual int64_t handle() const { return 0; }
    virtual int64_t entityID() const { return 0; }  // id of the row that configures it
    virtual const EntityAttribute* EntityAttr() const { return nullptr; }
    virtual int GetAttrInt(int attributeID) const { return 0; }
    virtual const monsterconfig* monsterConfig() const { return nullptr; }  // null unless it is a monster
    virtual PET_KIND petKind() const { return PET_KIND::None; }
    virtual int campValue() const { return 0; }
    // Compare the camps of both creatures; subclasses may have further rules.
    virtual bool IsEnemy(const ICreature& other) const;
    virtual bool IsFriendly(const ICreature& other) const;

    // State
    virtual bool isAwakeState() const { return false; }
    virtual bool isSwinScene() const { return false; }
    virtual bool isOnTrain() const { return false; }
    // Level of detail at which the creature is drawn.
    virtual const EntityLODSettingData* lodSetting() const { return nullptr; }

    // Model. `modelBuilder` lets effects on the creature modify its model; it is null without a model.
    virtual bool hasActor() const { return false; }
    virtual std::shared_ptr<IAddonEnableData> modelBuilder() const { return nullptr; }
    virtual Transform* thisTransform() const { return nullptr; }
    virtual Transform* cameraFollowTarget() const { return nullptr; }
    virtual Vec3 GetHitMassCenter() const { return {}; }
    virtual Vec3 localHitMassCenter() const { return {}; }
    virtual Vec3 FloatingTextPosition() const { return {}; }
    virtual bool IsInHitMassRadius(const Vec3& pos) const { return false; }
    virtual bool hasEntityCollider3D() const { return false; }
    // Returns whether a hit effect may be shown now; true at most once per configured interval.
    virtual bool IsEnableCollideEffect() { return false; }

    // Show an appearance object, such as a piece of clothing or a companion, by its model id; id 0 removes it.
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

    // Runs the action graph that row `id` of the common behaviours' table names, as a command with the priority `p`.
    // Returns the command's guid.
    virtual int CommandAny(int id, int p) { return 0; }

    virtual void SetRendererLayerVisible(bool value, bool deselectWithDisable) {}
    virtual void SetDontCullFlag(DontCullFlag reason, bool value) {}

    // Carries another creature at a named point of this creature's model; each of the two runs an action.
    virtual bool Hook(int srcActionID, ICreature& destination, int dstActionID, const std::string& hardPoint) {
        return false;
    }
    // Called when another creature begins to carry this one, and when it releases it.
    virtual void OnHook(TransformHook& hook, ICreature& owner) {}
    virtual void OnUnHook(ICreature& owner) {}
};

}  // namespace client
