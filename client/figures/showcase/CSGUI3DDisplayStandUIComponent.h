// Shows a character preview on a stand of a showcase, with attached parts, skills and effects. It can be turned by
// dragging.
//
//     view.SetTarget(0, 1001, {.weapon = 5, .wing = 3}, 1.2f, {0, -1, 0}, {0, 180, 0}, ActorAnimationID::idle, {});
//     view.UseSkill(201);                               // this and the next line wait until the body has loaded
//     view.PlayEffect("HP_RH", 12, {});
//     view.HideActor(true);
//
// There is one model, which moves to the stand that was requested last. Lua scripts use the component as a child of a
// widget.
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

// Table ids of attached parts. Negative: unchanged. 0: removed, except for forearms, which stay.
struct DisplayParts {
    int weapon = -1, wing = -1, head = -1, forearm = -1, pelvis = -1;
};

class CSGUI3DDisplayStandUIComponent : public Component,
                                       public BeginDragHandler,
                                       public DragHandler,
                                       public EndDragHandler {
public:
    Ref<SceneObject> m_showcaseGameObject;  // contains the CSGUI3DShowCase or its creator
    Ref<CSGUI3DShowCase> m_showcase;
    bool IsRotation = false;
    float RotationSpeed = 1;          // degrees per pixel
    float m_width = 0, m_height = 0;  // the view's size, for touch positions
    int m_RendererLayer = 0;          // 0: the layer of the stand
    int m_RendererLOD = 0;
    int _weaponID = 0;
    std::string m_AnimatorControllerNameTag;
    Delegate<void(int part, int configID, bool loaded)> onBodyPartLoaded;
    Delegate<void(int status)> onSkillComplete;  // `status` is an ActionStatus

    CSGUI3DDisplayStandUIComponent();
    ~CSGUI3DDisplayStandUIComponent() override;

    CSGUI3DShowCase* showcase();
    Actor* displayActor() const;

    // ---- the model

    // Shows a model on the stand `index`. Model -1 hides the preview. Position and rotation are applied when the body
    // has loaded, or immediately with `preSetPosFlag`.
    void SetTarget(int index, int modelID, const Vec3& position, const Vec3& rotation, int animationID, float idleId,
                   bool preSetPosFlag);
    void SetTarget(int index, int modelID, const DisplayParts& parts, float size, const Vec3& position,
                   const Vec3& rotation, int animationID, const Vec3& rootOffset, float idleId = -1);
    void SetTarget(int index, int modelID, float size, float offsetX, float offsetY, float rotation, int animationID,
                   const std::optional<Vec3>& rootOffset = {});
    // Also loads the parts of the model. A negative id in `parts` removes that part; in the overload that takes a
    // position, it leaves the part unchanged.
    void SetTarget(int index, int modelID, const DisplayParts& parts, float size, float offsetX, float offsetY,
                   float rotation, int animationID, const std::optional<Vec3>& rootOffset = {});
    // Shows a model with its attached parts on the stand `index`, `distance` metres from the camera. `component_ids`
    // contains the ids of body, weapon, wing, head, forearm and pelvis, in this order.
    void SetTargetWithPerspective(int index, const std::vector<int>& component_ids, const Vec3& position,
                                  const Vec3& rotation, const Vec3& offset, float distance, int animID, float idleID,
                                  bool preSetPosFlag);
    // Hides the view's own model and opens the view for an existing creature. The caller must show that creature
    // itself.
    void SetTarget(const std::shared_ptr<CreaturePtr>& target, int animationID);
    // the same for the creature with this handle; does nothing if there is none
    void SetTarget(int64_t handle, int animationID);

    // ---- attached parts

    void LoadWeapon(int id);
    void LoadWing(int id) { LoadAttachment(eBodyParts::HP_WING, id); }
    void LoadHead(int id) { LoadAttachment(eBodyParts::HP_HEAD, id); }
    void LoadForearm(int id);  // left forearm `id`, right forearm `id` + 1
    void LoadPelvisid(int id) { LoadAttachment(eBodyParts::HP_PELVIS, id); }
    void LoadAttachment(eBodyParts part, int id);  // 0 removes the part
    void ClearCommonComponents() { LoadAttachment(eBodyParts::COMMON, 0); }
    void HideModelAttchmentPoint(bool hide, const std::string& partkey, const std::string& keyStr);
    void HideActor(bool hide);

    // ---- animation, skills and effects

    void PlayerAnimation(int animationId);
    void SetIdleID(float value);
    void ForceUpdateAnimator(float updateTime);
    void UseSkill(int skillId);

    // Plays an effect on an attachment point, which can have only one.
    void PlayEffect(const std::string& hangPoint, int effectID, const Vec3& offset);
    void StopEffet(const std::string& hangPoint);
    void RemoveAllEffect();

    // ---- stands and camera

    // Returns a stand of the showcase, or null if there is none with this index. The functions below then do nothing.
    CSGUI3DDisplayStand* stand(int index) { return showcase() ? showcase()->stand(index) : nullptr; }
    // Loads a prop beside the model. `id` is a slot of the stand.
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
    void SetSize(float size) { _size = size; }  // applies to the next model
    void SetBodyRootOffset(const Vec3& offset) { halfBodyRootOffset = offset; }

    // Finds the model at a touched world position and stores it as rotationRoot().
    void OnBeginTouchActor(const Vec3& pos);
    Vec2 GetViewPointOnTouch(const Vec2& l_pos_p, const Vec2& l_pos) const;
    Transform* rotationRoot() const { return rotation_root.get(); }
    void OnBeginDrag(PointerEventData&) override {}
    void OnDrag(PointerEventData& eventData) override { Turn(eventData); }
    void OnEndDrag(PointerEventData&) override {}
    void Turn(const PointerEventData& eventData);

    int m_testModelID = 0, m_testCamSize = 2;
    void TESTLOAD();  // shows the model `m_testModelID`, so that authors can test a template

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
    // The weapon that was requested before the body has loaded. Initially 0, so that the first model has no weapon.
    int _weaponLoadID = 0;
    std::vector<EffectInfoData> _effectInfoDatas;  // effects that were requested before the body has loaded
    std::map<std::string, int> m_Effecthandles;
    Ref<Transform> rotation_root;
};

}  // namespace client
