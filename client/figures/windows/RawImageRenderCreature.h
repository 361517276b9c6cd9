// A creature's model in a window: one of the world as it is there, or a body that only this view shows.
//
//     view.SetTarget(1001, 1.2f, 0, 0, 20, 0);            // body 1001, 2.4 metres high, turned by 20 degrees
//     view.SetTarget(hero.handle(), 1.2f, 0, 0, 0, 0);    // the hero himself
//     view.SelfDestoryAsset();                            // lets go of the model
//
// The camera stands before the point of the model that "commonconfig" names, and moves along with it. A body that is
// shown twice in a row is loaded once. Positions are metres aside, above and away from that point, rotations degrees.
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
    bool m_DisableLight = false;                // kept in templates; nobody reads it
    int CameraLayer;                            // on which the model is drawn
    Vec3 halfBodyRootOffset{-200, -200, -200};  // where a body of its own stands, far from everybody
    bool m_BloomEffectEnable = true;
    bool IsRotation = false;  // a drag turns a body of its own
    float RotationSpeed = 1;  // degrees for a pixel

    RawImageRenderCreature();
    ~RawImageRenderCreature() override;

    // ---- somebody who lives in the world. An unknown handle changes nothing.
    void SetTarget(const std::shared_ptr<CreaturePtr>& target, float size, const Vec3& position, const Vec3& rotation,
                   int animationID);
    void SetTarget(const std::shared_ptr<CreaturePtr>& target, float size, float offsetX, float offsetY, float rotation,
                   int animationID);
    void SetTarget(int64_t handle, float size, const Vec3& position, const Vec3& rotation, int animationID, int layer,
                   const Vec3& rootOffset);
    void SetTarget(int64_t handle, float size, float offsetX, float offsetY, float rotation, int animationID);

    // ---- a body of its own; -1 hides it. Layer -1 is the usual one. The root counts when the first body comes.
    void SetTarget(int modelID, float size, const Vec3& position, const Vec3& rotation, int animationID);
    void SetTarget(int modelID, float size, float offsetX, float offsetY, float rotation, int animationID);
    void SetTarget(int modelID, float size, float offsetX, float offsetY, float rotation, int animationID,
                   const Vec3& rootOffset);
    // With weapon and wing. In this form 0 keeps what it wears, in the next two it takes the wing away.
    void SetTarget(int modelID, int weaponId, int wingId, float size, const Vec3& position, const Vec3& rotation,
                   int animationID, int layer, const Vec3& rootOffset);
    void SetTarget(int modelID, int weaponId, int wingId, float size, float offsetX, float offsetY, float rotation,
                   int animationID, int layer);
    void SetTarget(int modelID, int weaponId, int wingId, float size, float offsetX, float offsetY, float rotation,
                   int animationID, const Vec3& rootOffset);

    void LoadWeapon(int id);  // waits for the body
    void LoadWing(int id);
    void LoadAttachment(eBodyParts part, int id);  // 0 takes it off
    void PlayerAnimation(int animationId);
    void UseSkill(int skillId);
    void SelfDestoryAsset();

    void SetBloomEffectEnable(bool value);
    // The numbers of Bloom_ImageEffect's kinds.
    void SetBloomEffectParams(float intensity, int bloomType, int resolution, int blurType);

    // Which model a finger met, from a place in the world; for who turns it then.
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
    void Show(Actor* actor);
    bool EnsureTexture();
    void BindCamera(Actor& actor);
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
    std::optional<int> _weaponLoadID;  // asked for before the body was there
    int _weaponID = 0;
    bool _bodyLoadFinish = false;
    bool isDrawn_ = false, waitsForSize_ = false;
};

}  // namespace client
