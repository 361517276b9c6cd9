// Shows a body on a stand of a window's show case, with all that it wears, does and plays. Fingers turn it.
//
//     view.SetTarget(0, 1001, {.weapon = 5, .wing = 3}, 1.2f, {0, -1, 0}, {0, 180, 0}, ActorAnimationID::idle);
//     view.UseSkill(201);                               // once the body is there, as all that follows
//     view.PlayEffect("HP_RH", 12, {});
//     view.HideActor(true);
//
// There is one figure; it goes to the stand that was asked for last. Scripts reach it as a widget's child.
#pragma once

#include "client/actor/model/eBodyParts.h"
#include "client/entity/creature/CreaturePtr.h"
#include "client/figures/showcase/CSGUI3DShowCase.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

class Actor;
class AttachmentSlot;
class Creature;
class FollowCamera;

// Rows of what a body wears. Below 0 asks for nothing, 0 takes it off.
struct DisplayParts {
    int weapon = -1, wing = -1, head = -1, forearm = -1, pelvis = -1;
};

class CSGUI3DDisplayStandUIComponent : public Component,
                                       public BeginDragHandler,
                                       public DragHandler,
                                       public EndDragHandler {
public:
    Ref<SceneObject> m_showcaseGameObject;  // with the show case, or with its creator
    Ref<CSGUI3DShowCase> m_showcase;
    bool IsRotation = false;
    float RotationSpeed = 1;          // degrees for a pixel
    float m_width = 0, m_height = 0;  // of the view, for touches
    int m_RendererLayer = 0;          // 0: the show case's
    int m_RendererLOD = 0;
    int _weaponID = 0;
    std::string m_AnimatorControllerNameTag;
    Delegate<void(int part, int configID, bool loaded)> onBodyPartLoaded;
    Delegate<void(int status)> onSkillComplete;  // an ActionStatus

    CSGUI3DDisplayStandUIComponent();
    ~CSGUI3DDisplayStandUIComponent() override;

    CSGUI3DShowCase* showcase();
    Actor* displayActor() const;

    // ---- whom it shows

    // A body; -1 hides it. The place counts once it has loaded, or at once with `preSetPosFlag`.
    void SetTarget(int index, int modelID, const Vec3& position, const Vec3& rotation, int animationID, float idleId,
                   bool preSetPosFlag);
    void SetTarget(int index, int modelID, const DisplayParts& parts, float size, const Vec3& position,
                   const Vec3& rotation, int animationID, const Vec3& rootOffset, float idleId = -1);
    void SetTarget(int index, int modelID, float size, float offsetX, float offsetY, float rotation, int animationID,
                   const std::optional<Vec3>& rootOffset = {});
    // In this form a part below 1 is taken off.
    void SetTarget(int index, int modelID, const DisplayParts& parts, float size, float offsetX, float offsetY,
                   float rotation, int animationID, const std::optional<Vec3>& rootOffset = {});
    // Body, weapon, wing, head, forearm and pelvis.
    void SetTargetWithPerspective(int index, const std::vector<int>& component_ids, const Vec3& position,
                                  const Vec3& rotation, const Vec3& offset, float distance, int animID, float idleID,
                                  bool preSetPosFlag);
    // Somebody of the world, whom the show case's own camera follows.
    void SetTarget(const std::shared_ptr<CreaturePtr>& target, int animationID);
    void SetTarget(int64_t handle, int animationID);  // an unknown one changes nothing

    // ---- what it wears

    void LoadWeapon(int id);
    void LoadWing(int id) { LoadAttachment(eBodyParts::HP_WING, id); }
    void LoadHead(int id) { LoadAttachment(eBodyParts::HP_HEAD, id); }
    void LoadForearm(int id);  // a pair: the right one is the next row
    void LoadPelvisid(int id) { LoadAttachment(eBodyParts::HP_PELVIS, id); }
    void LoadAttachment(eBodyParts part, int id);  // 0 takes it off
    void ClearCommonComponents() { LoadAttachment(eBodyParts::COMMON, 0); }
    void HideModelAttchmentPoint(bool hide, const std::string& partkey, const std::string& keyStr);
    void HideActor(bool hide);

    // ---- what it does

    void PlayerAnimation(int animationId);
    void SetIdleID(float value);
    void ForceUpdateAnimator(float updateTime);
    void UseSkill(int skillId);

    // One on each hang point.
    void PlayEffect(const std::string& hangPoint, int effectID, const Vec3& offset);
    void StopEffet(const std::string& hangPoint);
    void RemoveAllEffect();

    // ---- its stands and their camera

    // None for a number that the show case doesn't have; nothing happens there.
    CSGUI3DDisplayStand* stand(int index) { return showcase() ? showcase()->stand(index) : nullptr; }
    // Props around the figure, by slots of the stand.
    void LoadDisplayStand(int standID, const std::string& assetBundleName, const std::string& assetName, int id,
                          bool unloadOld);
    void SetStandLocation(int standID, int id, const Vec3& localPositon, const Vec3& localEulerAngles);
    int PlayStandEffect(int index, int effectID, const Vec3& offset);
    void PlayStandEffect(int index, const std::vector<int>& effectIDs);
    void SetEffectRootLocation(int index, const Vec3& localPostion, const Vec3& localAngle);
    void RemoveStandEffect(int index, int id);
    void RemoveStandEffect(int index);
    void SnapToTarget(int index);
    void SnapToTarget(int index, float distance);
    void SetProjection(bool isOrthographic);
    void SetCameraFOV(float fov);
    void SetOrthographicSize(float size);
    void SetSize(float size) { _size = size; }  // for the next body
    void SetBodyRootOffset(const Vec3& offset) { halfBodyRootOffset = offset; }

    // Which model a finger met, from a place in the world.
    void OnBeginTouchActor(const Vec3& pos);
    Vec2 GetViewPointOnTouch(const Vec2& l_pos_p, const Vec2& l_pos) const;
    Transform* rotationRoot() const { return rotation_root.get(); }
    void OnBeginDrag(PointerEventData&) override {}
    void OnDrag(PointerEventData& eventData) override { Turn(eventData); }
    void OnEndDrag(PointerEventData&) override {}
    void Turn(const PointerEventData& eventData);

    int m_testModelID = 0, m_testCamSize = 2;
    void TESTLOAD();  // for who tries out templates

    void Start() override;
    void OnEnable() override { ShowModel(); }
    void OnDisable() override { ShowModel(); }
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUI3DDisplayStandUIComponent, (Component),
                         (m_showcaseGameObject, m_showcase, IsRotation, RotationSpeed, m_width, m_height,
                          m_RendererLayer, m_RendererLOD, _weaponID, m_testModelID, m_testCamSize, TESTLOAD,
                          LoadDisplayStand, SetStandLocation, SetEffectRootLocation),
                         (), ())

private:
    struct EffectInfoData {
        std::string hangPoint;
        int effectID;
        Vec3 offset;
    };
    void ShowAgain();
    void MakeDisplayActor();
    void StandOn(CSGUI3DDisplayStand& stand);
    void Place(Transform& root) const;
    void ShowModel();
    void Open();
    void OnBodyLoaded(AttachmentSlot& slot);
    void CatchUp(Actor& actor);
    void OnPartLoaded(AttachmentSlot& slot);
    void LoadAll(const DisplayParts& parts);
    Camera* camera() { return showcase() ? showcase()->gui3DCamera() : nullptr; }

    std::shared_ptr<CreaturePtr> _target = CreaturePtr::emptyptr();
    Ref<Creature> _creature;
    int _modelID = -1, _animationID = -1, _skillID = -1;
    float _idleID = -1, m_UpdateTime = -1, _size = 0;
    Vec3 _offset, _rotation, halfBodyRootOffset;
    bool _presetPosFlag = false, _bodyLoadFinish = false, isHidden_ = false;
    int _weaponLoadID = 0;                         // waits for the body; a first body comes with empty hands
    std::vector<EffectInfoData> _effectInfoDatas;  // they wait, too
    std::map<std::string, int> m_Effecthandles;
    Ref<Transform> rotation_root;
};

}  // namespace client
