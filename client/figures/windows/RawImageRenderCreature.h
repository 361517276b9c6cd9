// A character preview in a UI window: either an existing creature of the world, or a model that only exists for this
// view.
//
//     view.SetTarget(1001, 1.2f, 0, 0, 20, 0);            // model 1001, view 2.4 metres high, turned by 20 degrees
//     view.SetTarget(hero.handle(), 1.2f, 0, 0, 0, 0);    // the local player's creature
//     view.SelfDestoryAsset();                            // releases the model
//
// The camera is placed in front of the attachment point that the table "commonconfig" names, and follows it. Positions
// are offsets from that point in metres (right, up, away), rotations are in degrees. Setting the same model again
// doesn't reload it.
#pragma once

#include "client/Common.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/events/PointerEventData.h"

namespace engine {
class RenderTexture;
}

namespace client {

class ActionManager;
class Actor;
class AttachmentSlot;
class Bloom_ImageEffect;
class Creature;
class CreaturePtr;
class FollowCamera;
enum class eBodyParts : int32_t;

class RawImageRenderCreature : public RawImage, public BeginDragHandler, public DragHandler, public EndDragHandler {
public:
    bool m_DisableLight = false;                // has no effect; exists in templates
    int CameraLayer;                            // the render layer of the model
    Vec3 halfBodyRootOffset{-200, -200, -200};  // position of the view's own model, far away from the world
    bool m_BloomEffectEnable = true;
    bool IsRotation = false;  // lets a drag turn the view's own model
    float RotationSpeed = 1;  // degrees per pixel

    RawImageRenderCreature();
    ~RawImageRenderCreature() override;

    // ---- an existing creature. Unknown handles are ignored.
    void SetTarget(const std::shared_ptr<CreaturePtr>& target, float size, const Vec3& position, const Vec3& rotation,
                   int animationID);
    void SetTarget(const std::shared_ptr<CreaturePtr>& target, float size, float offsetX, float offsetY, float rotation,
                   int animationID);
    void SetTarget(int64_t handle, float size, const Vec3& position, const Vec3& rotation, int animationID, int layer,
                   const Vec3& rootOffset);
    void SetTarget(int64_t handle, float size, float offsetX, float offsetY, float rotation, int animationID);

    // ---- a model of its own. Model -1 hides it; layer -1 is the default layer; `rootOffset` only applies to the first
    // model.
    void SetTarget(int modelID, float size, const Vec3& position, const Vec3& rotation, int animationID);
    void SetTarget(int modelID, float size, float offsetX, float offsetY, float rotation, int animationID);
    void SetTarget(int modelID, float size, float offsetX, float offsetY, float rotation, int animationID,
                   const Vec3& rootOffset);
    // Shows a model with weapon and wing. Weapon 0 keeps the current weapon; to remove it, call SelfDestoryAsset first. In
    // this overload 0 keeps the current wing; in the next two 0 removes it.
    void SetTarget(int modelID, int weaponId, int wingId, float size, const Vec3& position, const Vec3& rotation,
                   int animationID, int layer, const Vec3& rootOffset);
    void SetTarget(int modelID, int weaponId, int wingId, float size, float offsetX, float offsetY, float rotation,
                   int animationID, int layer);
    void SetTarget(int modelID, int weaponId, int wingId, float size, float offsetX, float offsetY, float rotation,
                   int animationID, const Vec3& rootOffset);

    void LoadWeapon(int id);  // applied when the body has loaded
    void LoadWing(int id);
    void LoadAttachment(eBodyParts part, int id);  // 0 removes the part
    void PlayerAnimation(int animationId);
    // Plays a skill on the model that was requested last, as soon as its body has loaded. The next model ends it.
    void UseSkill(int skillId);
    void SelfDestoryAsset();

    void SetBloomEffectEnable(bool value);
    // The last three arguments are enums of Bloom_ImageEffect, passed as numbers.
    void SetBloomEffectParams(float intensity, int bloomType, int resolution, int blurType);

    // Finds the model at a touched world position and stores it as rotationRoot(), so that the caller can turn it.
    void OnBeginTouchActor(const Vec3& pos);
    Vec2 GetViewPointOnTouch(const Vec2& l_pos_p, const Vec2& l_pos) const;
    Transform* rotationRoot() const { return rotation_root.get(); }

    Actor* displayActor() const;
    FollowCamera* followCamera() const;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Update() override;
    void OnBeginDrag(PointerEventData&) override {}
    void OnDrag(PointerEventData& event) override;
    void OnEndDrag(PointerEventData&) override {}

    BOOST_DESCRIBE_CLASS(RawImageRenderCreature, (RawImage),
                         (m_DisableLight, CameraLayer, halfBodyRootOffset, m_BloomEffectEnable, IsRotation,
                          RotationSpeed, LoadWeapon, LoadWing, PlayerAnimation, UseSkill, SelfDestoryAsset,
                          SetBloomEffectEnable, SetBloomEffectParams),
                         (), ())

private:
    struct BloomParams {
        float intensity;
        int bloomType, resolution, blurType;
    };
    void SetLayer(int layer);
    void SetAim(float size, const Vec3& position, const Vec3& rotation);
    Actor* TargetActor() const;
    void ReleaseTarget();
    void MakeDisplayActor();
    void ShowDisplayActor(bool shown);
    void OnMainAssetLoaded(AttachmentSlot& slot);
    void StopSkill();
    void Show(Actor* actor);
    bool EnsureTexture();
    void BindCamera(Actor& actor);
    static Transform* CameraPoint(const Actor& actor);  // null until the actor has loaded
    void ApplyBloom();
    void SetDrawn(bool drawn);
    void Release();

    std::shared_ptr<CreaturePtr> _target;
    Strong<RenderTexture> _renderTex;
    Ref<Creature> _creature;
    int _modelID = -1, _animationID = -1;
    float _size = 0;
    Vec3 _offset, _rotation;
    Ref<FollowCamera> m_FollowCamera;
    Ref<Bloom_ImageEffect> m_BloomEffect;
    std::optional<BloomParams> m_BloomEffectParams;
    Ref<Transform> rotation_root;
    Vec2 createdSize_;
    std::optional<int> _weaponLoadID;  // the weapon that was requested before the body had loaded
    int waitingSkill_ = 0;             // the same for a skill
    int _weaponID = 0;
    bool _bodyLoadFinish = false;
    bool isDrawn_ = false, waitsForSize_ = false;
};

}  // namespace client
