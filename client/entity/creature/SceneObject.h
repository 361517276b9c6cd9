// The base class of every entity: identity, initialization and lifecycle in the pool. In its subclasses the name
// SceneObject means this class; the engine's class is written engine::SceneObject there.
//
//     ModularEntity > PlacedEntity > ScriptedEntity > SelectableEntity > SceneObject
#pragma once

#include "client/actor/model/IActorOwner.h"
#include "client/entity/creature/SelectableEntity.h"
#include "client/render/quality/EntityQuality.h"
#include "engine/math/Color.h"

namespace client {

class Actor;
class EffectObjectBase;

namespace EntitySystem {

// State that is reset whenever the entity is taken from the pool.
struct SceneObjectLife {
    int m_HUDPrefabIndex = 0;        // prefab of the overhead display
    float modelAssetCacheTime = -1;  // seconds for which the model's assets stay cached after their release
    float m_DefaultAttackSpeed = 1;
    bool AttackMainPlayer = false;  // true for a player who attacked the local player; never set for monsters
    int SelectEffectType = 3;       // ring shown when selected: 1 enemy, 2 friend, 3 neither
    bool m_IsStealth = false;
    Color m_EntityNameColor = Color::white;

    int m_CampValue = 0, m_Collider2DLogicFlag = 0;
    int m_AIGroupID = 2;  // the team to which the creature's AI belongs; 2 is EntityDefines::AIGroupOthers
    float m_Dir = 0;      // heading toward which it turns, in degrees

    float distance2CameraSQ = 0, distance2PlayerSQ = 0;  // squared distances, written by the culling
    int m_EntityRenderLayer = 0;
    bool m_IsKilled = false;
    bool m_IsFaceModelVisible = false, m_SupportFaceModel = true;
    std::string m_CustomFaceAssetBundleName;
};

class SceneObject : public SelectableEntity, public IActorOwner, public SceneObjectLife {
public:
    // ---- identity
    int64_t handle() const override { return m_Handle; }
    virtual int64_t networkHandle() const { return m_Handle; }
    virtual const std::string& stringHandle() const { return m_StringHandle; }
    int entityVisibleQualityType() const { return GetAttrInt(entity_def::C_VISIBLE_QUALITY); }

    // ---- camp
    int campValue() const override { return m_CampValue; }
    virtual void SetCampValue(int val) { m_CampValue = val; }
    virtual int collider2DLogicFlag() const { return m_Collider2DLogicFlag; }
    bool IsCollider2DLogicFlag(int mask) const { return (m_Collider2DLogicFlag & mask) != 0; }
    virtual void SetCollider2DFlag(int flag) { m_Collider2DLogicFlag = flag; }
    // Returns true if `target` is selectable, alive and an enemy.
    virtual bool IsAttackable(const SceneObject& target) const;

    // ---- state, overridden by the kinds of creatures
    virtual bool IsDead() const { return false; }
    virtual bool IsKickable() const { return false; }
    virtual void SetIsKickable(bool value) {}
    virtual bool IsRestats() const { return false; }
    virtual void SetIsRestats(bool value) {}
    virtual bool IsNetworkStateKickable() const { return false; }
    virtual bool IsNetworkStateHitReact() const { return false; }
    virtual bool IsNetworkStateDead() const { return false; }
    virtual bool IsNetworkStateBattle() const { return false; }
    virtual uint32_t serverTeamID() const { return 0; }

    // ---- level of detail, set by the culling
    EntityLODSettingData* lodSetting() const override { return m_LODSetting.get(); }
    void SetLODSetting(Strong<EntityLODSettingData> value) { m_LODSetting = std::move(value); }
    virtual int effectQualityLevel() const;
    int skinQuality() const override;

    int entityRenderLayer() const override { return m_EntityRenderLayer; }
    int entityEffectRenderLayer() const { return m_EntityRenderLayer; }
    void SetEntityRenderLayer(int layer) override { m_EntityRenderLayer = layer; }
    bool isFaceModelVisible() const override { return m_IsFaceModelVisible; }
    void SetIsFaceModelVisible(bool value) override { m_IsFaceModelVisible = value; }
    bool supportFaceModel() const override { return m_SupportFaceModel; }
    void SetSupportFaceModel(bool value) override { m_SupportFaceModel = value; }
    const std::string& customFaceAssetBundleName() const override { return m_CustomFaceAssetBundleName; }
    void SetCustomFaceAssetBundleName(const std::string& value) { m_CustomFaceAssetBundleName = value; }

    // ---- visible model
    std::string tag() const override { return sceneObject().tag(); }
    Actor* actor() const { return m_Actor; }
    bool hasActor() const override { return m_Actor != nullptr; }
    virtual Transform* ModelRoot() const;  // the entity's own transform if it has no model
    void SetModelRootActive(bool flag);

    // ---- initialization steps, in the order in which they are called
    virtual void InitPhysic(int collider3D) {}
    virtual void InitProperty();
    void RefreshEntityName();
    virtual void InitAIProperty();
    void InitCampOfType();
    virtual void InitializeShadowType(int shadowType) {}
    void InitVisible();
    virtual void OnInitVisible() {}
    virtual void InitFinish() {}
    void InitializeRenderLayer(int layer);

    // ---- position and direction
    virtual void Relocate();  // moves it to the position in its record
    float Dir() const { return transform().localEulerAngles().y; }
    void SetDir(float degrees) { transform().SetEulerAngles({0, degrees, 0}); }
    float TargetDir() const { return m_Dir; }
    void SetTargetDir(float degrees) { m_Dir = degrees < 0 ? degrees + 360 : degrees; }
    const Vec3& baseLocalScale() const { return BaseLocalScale; }
    virtual void ChangeDir(int dir, bool now) { transform().SetLocalEulerAngles({0, float(dir), 0}); }
    // Seconds between its last two updates; entities that are far away are updated less often.
    virtual float localDeltaTime() const;

    // ---- behaviour trees. A group can contain several.
    void StartBehaviorTree(int groupID);
    void DisableBehaviorTree(int groupID, bool paused);
    void RestartBehaviorTree(int groupID);

    // ---- lifecycle
    bool IsKilled() const { return m_IsKilled; }
    // Returns the entity to its pool, after `delay` seconds. Further calls do nothing.
    void DespawnSelf(float delay = 0) override;
    // Called once by DespawnSelf. Subclasses override it to change the delay or to clean up first.
    virtual void DespawnSelf_Impl(float delay) { IPooledEntity::DespawnSelf(delay); }
    void OnRespawn() override;
    void OnDespawn() override;
    virtual void OnRecycle(bool onDestroy);
    void Awake() override;
    void OnDestroy() override;

    // Resets all state that a previous use may have left behind. Called for new entities and for those taken from the
    // pool; subclasses reset their own state here.
    virtual void BeginLife();

    BOOST_DESCRIBE_CLASS(SceneObject, (SelectableEntity), (), (), ())

protected:
    template <class Values>
    static void Renew(std::type_identity_t<Values>& values) {
        values = Values();
    }
    void SetHandle(int64_t handle);
    Vec3 BaseLocalScale = Vec3::one;
    Actor* m_Actor = nullptr;

private:
    template <class Call>
    void ForEachBehaviorTree(int groupID, Call call);

    int64_t m_Handle = 0;
    std::string m_StringHandle;
    Strong<EntityLODSettingData> m_LODSetting;
};

}  // namespace EntitySystem
}  // namespace client
