// The positions on a creature to which other things attach: the overhead display, floating damage numbers, the point
// that the camera follows, effects at its feet. They are updated when the model changes.
#pragma once

#include "client/actor/model/PoseHeightOffset.h"
#include "client/common/components/TransformWorldPositionSyncData.h"
#include "client/entity/modules/IEntityModule.h"
#include "engine/core/Claimed.h"
#include "engine/core/SceneObject.h"

namespace client {

class AttachNodeModuleBehavior;
class TransformSync;

class AttachNodeModule : public IEntityModule {
public:
    explicit AttachNodeModule(Creature& owner);
    EntityModuleType typeID() const override { return EntityModuleType::AttachNodeModule; }
    void OnRecycle() override;

    Vec3 billBoardOffset;
    Vec3 BillBoardPosition() const;
    Vec3 FloatingTextPosition() const;
    void OnSkeletonChanged();
    // Sets the offset of the overhead display, in metres, for the current model while it stands. Reset when the model
    // changes.
    void SetStandIdleBillBoardOffset(float x, float y, float z);
    void SetPosHeightOffset(const PoseHeightOffset& heightOffset);

    Transform* cameraFollowTarget();
    // sets the node of the model that the camera follows; empty: the default node
    void SetCameraLookTarget(const std::string& HP_Name);
    Claim<Vec3> cameraOffset;  // set while an animation clip moves the camera

    void AddAttachNode(const std::string& name, Transform* node) { m_AttachNodes[name] = node; }
    bool FindNode(const std::string& name, Transform*& node) const;

    // Adds an effect that stops when the creature is returned to the pool.
    void AddRuntimeEffectHandle(int handle);

private:
    bool IsStanding() const;
    void SetBillBoardOffset(const Vec3& offset, const PoseHeightOffset& heightOffset);
    Transform* NodeOnModel(const char* name) const;
    void FollowWithCamera(Transform* node);
    void ResetCameraTargetToDefault() { FollowWithCamera(m_HP_TAG_CAMERA_FOLLOW_Node.get()); }
    void ReTargetCameraLookTarget();
    void TrimAttachedRuntimeEffects();

    Creature& m_Owner;
    std::optional<Vec3> m_StandOffset;  // offset of the overhead display, from the model's table row
    Ref<Transform> m_BillBoardNode, m_FloatingTextNode, m_HP_TAG_CAMERA_FOLLOW_Node;
    Ref<TransformSync> m_CameraFollowTarget;
    Ref<AttachNodeModuleBehavior> m_AttachNodeModuleBehavior;
    std::map<std::string, Ref<Transform>> m_AttachNodes;
    std::vector<int> m_AttachedRuntimeEffects;
};

// Component of a creature's template whose nodes follow the named bones of the current model.
class AttachNodeModuleBehavior : public Component {
public:
    std::vector<TransformWorldPositionSyncData> m_TransformWorldPositionSyncData;

    void OnCreate(AttachNodeModule& module);
    void Retarget(Creature& creature);
    void SetPoseFootHeight(float height);
    void OnRecycle();
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(AttachNodeModuleBehavior, (Component), (m_TransformWorldPositionSyncData), (), ())
};

}  // namespace client
