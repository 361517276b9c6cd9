#include "client/figures/windows/RawImageRenderCreature.h"

#include "client/action/ActionManager.h"
#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/figures/DisplayModel.h"
#include "client/frame/config/SceneDefault.h"
#include "client/render/image/Bloom_ImageEffect.h"
#include "client/ui/models/FollowCamera.h"
#include "engine/render/Texture.h"

namespace client {

RawImageRenderCreature::RawImageRenderCreature() : CameraLayer(SceneDefault::LAYER_3DGUI) {}
RawImageRenderCreature::~RawImageRenderCreature() = default;

Actor* RawImageRenderCreature::displayActor() const {
    return _creature ? _creature->actor() : nullptr;
}
FollowCamera* RawImageRenderCreature::followCamera() const {
    return m_FollowCamera.get();
}
void RawImageRenderCreature::SetLayer(int layer) {
    CameraLayer = layer == -1 ? SceneDefault::LAYER_3DGUI : layer;
}
void RawImageRenderCreature::SetAim(float size, const Vec3& position, const Vec3& rotation) {
    _size = size;
    _offset = position;
    _rotation = rotation;
}

// ---- showing an existing creature

void RawImageRenderCreature::SetTarget(const std::shared_ptr<CreaturePtr>& target, float size, const Vec3& position,
                                       const Vec3& rotation, int animationID) {
    _animationID = animationID;
    // also needed if the target stays the same, because the actor counts the previews that use its camera
    ReleaseTarget();
    StopSkill();
    if (_creature) _creature->sceneObject().SetActive(false);
    _target = target;
    SetAim(size, position, rotation);
    if (Actor* actor = TargetActor()) Show(actor);
}

Actor* RawImageRenderCreature::TargetActor() const {
    if (!WeakPtrUtils::IsValid(_target)) return nullptr;
    auto* creature = dynamic_cast<Creature*>(_target->rawObject());
    return creature ? creature->actor() : nullptr;
}
// Releases the creature's preview camera. A creature has only one, which belongs to its latest preview; another preview
// may take it now.
void RawImageRenderCreature::ReleaseTarget() {
    Actor* actor = TargetActor();
    // The texture keeps the creature's last picture.
    if (std::exchange(_target, nullptr)) SetTexture(nullptr);
    if (!actor) return;
    if (m_FollowCamera && m_FollowCamera->mCamera->targetTexture() == _renderTex.get())
        m_FollowCamera->EnableCamera(false);
    actor->DisableFollowCamera(actor->owner()->entityRenderLayer());
}

// ---- showing a model by its id, without a creature

void RawImageRenderCreature::SetTarget(int modelID, float size, const Vec3& position, const Vec3& rotation,
                                       int animationID) {
    _animationID = animationID;
    ReleaseTarget();
    SetAim(size, position, rotation);
    if (modelID != _modelID) StopSkill();
    if (modelID == -1) return ShowDisplayActor(false);
    ShowDisplayActor(true);
    Actor* actor = displayActor();
    if (actor && modelID == _modelID) {
        if (_bodyLoadFinish) Show(actor);
        if (_animationID > 0) actor->SetAnimator(_animationID, false);
        return;
    }
    _bodyLoadFinish = false;
    if (actor) {
        if (_animationID > 0) actor->SetAnimator(_animationID, false);
        actor->ResetModelRootRotation();
    } else {
        MakeDisplayActor();
    }
    _modelID = modelID;
    displayActor()->LoadMainAsset(modelID);
    // If the body is already loaded, the actor doesn't call back, so the callback is called here. This happens if an
    // unknown id is requested while model 1 is shown, since model 1 replaces unknown ones.
    if (!_bodyLoadFinish && displayActor()->IsBodyReady())
        OnMainAssetLoaded(*displayActor()->GetAttachmentSlot(eBodyParts::BODY));
}

void RawImageRenderCreature::MakeDisplayActor() {
    _creature = &DisplayModel::CreateCreature(halfBodyRootOffset);
    SceneObject& object = _creature->sceneObject();
    object.KeepAcrossScenes();
    Actor& actor = *_creature->actor();
    actor.SetRendererLayer(CameraLayer);
    const Ref<RawImageRenderCreature> self = this;
    actor.SetBodyLoadCallback(
        [self](AttachmentSlot& slot, bool) {
            if (self) self->OnMainAssetLoaded(slot);
        },
        [](AttachmentSlot& slot, bool) { slot.SetRendererLayer(SceneDefault::LAYER_3DGUI); });
    if (!activeAndEnabled()) object.SetActive(false);
}

void RawImageRenderCreature::ShowDisplayActor(bool shown) {
    if (!displayActor()) return;
    if (shown) _creature->sceneObject().SetActive(activeAndEnabled());
    _creature->SetModelRootActive(shown);
}

void RawImageRenderCreature::OnMainAssetLoaded(AttachmentSlot& slot) {
    _bodyLoadFinish = true;
    Actor* actor = displayActor();
    if (!actor) return;
    if (_animationID > 0) actor->SetAnimator(_animationID, false);
    if (!_target) Show(actor);
    if (const std::optional<int> weapon = std::exchange(_weaponLoadID, std::nullopt)) LoadWeapon(*weapon);
    slot.SetRendererLayer(SceneDefault::LAYER_3DGUI);
    if (const int skill = std::exchange(waitingSkill_, 0)) UseSkill(skill);
}

// ---- parts and animation

void RawImageRenderCreature::LoadWeapon(int id) {
    if (!_bodyLoadFinish) {
        _weaponLoadID = id;
        return;
    }
    if (id == 0 || id == _weaponID || !displayActor()) return;
    _weaponID = id;
    DisplayModel::LoadWeapon(*displayActor(), id);
}
void RawImageRenderCreature::LoadWing(int id) {
    LoadAttachment(eBodyParts::HP_WING, id);
}
void RawImageRenderCreature::LoadAttachment(eBodyParts part, int id) {
    Actor* actor = displayActor();
    if (!actor) return;
    if (id != 0)
        actor->LoadAttachment(part, id);
    else
        actor->RemoveAttachment(part);
}

void RawImageRenderCreature::PlayerAnimation(int animationId) {
    if (animationId > 0 && displayActor()) displayActor()->SetAnimator(animationId, true);
}

void RawImageRenderCreature::UseSkill(int skillId) {
    if (displayActor() && !_bodyLoadFinish) {
        waitingSkill_ = skillId;
        return;
    }
    ActionManager* show = displayActor() ? DisplayModel::SetupSkill(*displayActor(), skillId) : nullptr;
    if (show) show->EnableAction();
}
void RawImageRenderCreature::StopSkill() {
    waitingSkill_ = 0;
    if (displayActor()) DisplayModel::StopSkill(*displayActor());
}

// ---- rendering

void RawImageRenderCreature::Show(Actor* actor) {
    if (!sceneObject().activeSelf()) sceneObject().SetActive(true);
    waitsForSize_ = !EnsureTexture();
    if (waitsForSize_) return;
    BindCamera(*actor);
    SetTexture(_renderTex.get());
    SetDrawn(activeAndEnabled());
}

// Creates the texture once, so this must wait until the image has been laid out. Returns false until then.
bool RawImageRenderCreature::EnsureTexture() {
    const Vec2 size = rectTransform().size();
    if (!_renderTex && size.x >= 1 && size.y >= 1)
        _renderTex = new RenderTexture(int(size.x), int(size.y), 24, PixelFormat::Rgba8);
    return bool(_renderTex);
}
void RawImageRenderCreature::Update() {
    Actor* actor = _target ? TargetActor() : displayActor();
    if (actor && waitsForSize_) return Show(actor);
    if (!actor || !_target || !m_FollowCamera) return;
    if (!m_FollowCamera->mCamera->enabled())  // no other preview uses the creature's camera any more
        return SetTarget(std::shared_ptr(_target), _size, _offset, _rotation, _animationID);
    const bool isOurs = m_FollowCamera->mCamera->targetTexture() == _renderTex.get();
    // The creature may have been loading, or has changed its body.
    if (Transform* point = isOurs && !m_FollowCamera->hasTarget() ? CameraPoint(*actor) : nullptr)
        m_FollowCamera->SetCamera(_size, _offset, _rotation, point);
}

Transform* RawImageRenderCreature::CameraPoint(const Actor& actor) {
    const commonconfig* common = CommonConfigModel::GetConfig();
    return common ? actor.GetAttachmentPoint(common->HP_BODY_CAMERA, false) : nullptr;
}

void RawImageRenderCreature::BindCamera(Actor& actor) {
    FollowCamera& camera = actor.SetFollowCameraRenderTexture(_renderTex.get(), CameraLayer);
    m_FollowCamera = &camera;
    camera.SetCamera(_size, _offset, _rotation, CameraPoint(actor));
    camera.SetCameraMask(1 << CameraLayer);
    ApplyBloom();
}

void RawImageRenderCreature::ApplyBloom() {
    if (!m_BloomEffectEnable || !m_FollowCamera) return;
    m_BloomEffect = &m_FollowCamera->sceneObject().GetOrAddComponent<Bloom_ImageEffect>();
    m_BloomEffect->SetEnabled(true);
    if (const std::optional<BloomParams> kept = std::exchange(m_BloomEffectParams, std::nullopt))
        SetBloomEffectParams(kept->intensity, kept->bloomType, kept->resolution, kept->blurType);
}
void RawImageRenderCreature::SetBloomEffectEnable(bool value) {
    m_BloomEffectEnable = value;
    if (m_BloomEffect) m_BloomEffect->SetEnabled(value);
}
void RawImageRenderCreature::SetBloomEffectParams(float intensity, int bloomType, int resolution, int blurType) {
    if (!m_BloomEffect) {
        m_BloomEffectParams = {intensity, bloomType, resolution, blurType};
        return;
    }
    m_BloomEffect->intensity = intensity;
    m_BloomEffect->bloomType = Bloom_ImageEffect::BloomType(bloomType);
    m_BloomEffect->resolution = Bloom_ImageEffect::Resolution(resolution);
    m_BloomEffect->blurType = Bloom_ImageEffect::BlurType(blurType);
}

// ---- touch input

void RawImageRenderCreature::OnDrag(PointerEventData& event) {
    if (IsRotation && displayActor() && !_target)
        displayActor()->modelRoot().Rotate({0, -RotationSpeed * event.delta.x, 0});
}

void RawImageRenderCreature::OnBeginTouchActor(const Vec3& pos) {
    const Transform* parent = transform().parent();
    const Vec3 local = parent ? parent->InverseTransformPoint(pos) : pos;
    if (!m_FollowCamera || !m_FollowCamera->mCamera) return;
    const Vec2 point = GetViewPointOnTouch(local.xy(), transform().localPosition().xy());
    if (const Actor* actor = DisplayModel::ActorAt(*m_FollowCamera->mCamera, point))
        rotation_root = &actor->modelRoot();
}

Vec2 RawImageRenderCreature::GetViewPointOnTouch(const Vec2& l_pos_p, const Vec2& l_pos) const {
    return DisplayModel::ViewPoint(rectTransform().pivot(), l_pos_p - l_pos, createdSize_);
}

// ---- initialisation and release

void RawImageRenderCreature::Awake() {
    createdSize_ = rectTransform().size();
    if (!texture()) sceneObject().SetActive(false);
}
void RawImageRenderCreature::SetDrawn(bool drawn) {
    if (std::exchange(isDrawn_, drawn) == drawn) return;
    drawn ? RawImage::OnEnable() : RawImage::OnDisable();
}
void RawImageRenderCreature::OnEnable() {
    if (_creature && !_target) _creature->sceneObject().SetActive(true);
    SetDrawn(texture() != nullptr);
}
void RawImageRenderCreature::OnDisable() {
    SetDrawn(false);
    if (_creature) _creature->sceneObject().SetActive(false);
}
void RawImageRenderCreature::OnDestroy() {
    Release();
    RawImage::OnDestroy();
}

void RawImageRenderCreature::Release() {
    ReleaseTarget();
    SetTexture(nullptr);
    if (!_creature) return;
    if (Actor* actor = displayActor()) actor->SetBodyLoadCallback(nullptr, nullptr);
    DestroyImmediate(_creature->sceneObject());
}

void RawImageRenderCreature::SelfDestoryAsset() {
    Release();
    SetAim(0, {}, {});
    _modelID = _animationID = -1;
    _weaponID = 0;
    _weaponLoadID.reset();
    waitingSkill_ = 0;
    _bodyLoadFinish = waitsForSize_ = false;
    _renderTex = nullptr;
    sceneObject().SetActive(false);
}

// ---- overloads of SetTarget

void RawImageRenderCreature::SetTarget(const std::shared_ptr<CreaturePtr>& target, float size, float offsetX,
                                       float offsetY, float rotation, int animationID) {
    SetTarget(target, size, Vec3{offsetX, offsetY, 0}, Vec3{0, rotation, 0}, animationID);
}

void RawImageRenderCreature::SetTarget(int64_t handle, float size, const Vec3& position, const Vec3& rotation,
                                       int animationID, int layer, const Vec3& rootOffset) {
    const Creature* creature = FindCreature(handle);
    if (!creature) return;
    halfBodyRootOffset = rootOffset;
    SetLayer(layer);
    SetTarget(creature->creaturePtr(), size, position, rotation, animationID);
}
void RawImageRenderCreature::SetTarget(int64_t handle, float size, float offsetX, float offsetY, float rotation,
                                       int animationID) {
    if (const Creature* creature = FindCreature(handle))
        SetTarget(creature->creaturePtr(), size, offsetX, offsetY, rotation, animationID);
}

void RawImageRenderCreature::SetTarget(int modelID, float size, float offsetX, float offsetY, float rotation,
                                       int animationID) {
    SetTarget(modelID, size, Vec3{offsetX, offsetY, 0}, Vec3{0, rotation, 0}, animationID);
}
void RawImageRenderCreature::SetTarget(int modelID, float size, float offsetX, float offsetY, float rotation,
                                       int animationID, const Vec3& rootOffset) {
    halfBodyRootOffset = rootOffset;
    SetTarget(modelID, size, offsetX, offsetY, rotation, animationID);
}
void RawImageRenderCreature::SetTarget(int modelID, int weaponId, int wingId, float size, const Vec3& position,
                                       const Vec3& rotation, int animationID, int layer, const Vec3& rootOffset) {
    halfBodyRootOffset = rootOffset;
    SetLayer(layer);
    SetTarget(modelID, size, position, rotation, animationID);
    if (weaponId > 0) LoadWeapon(weaponId);
    if (wingId > 0) LoadWing(wingId);
}
void RawImageRenderCreature::SetTarget(int modelID, int weaponId, int wingId, float size, float offsetX, float offsetY,
                                       float rotation, int animationID, int layer) {
    SetLayer(layer);
    SetTarget(modelID, size, offsetX, offsetY, rotation, animationID);
    LoadWeapon(weaponId);
    LoadAttachment(eBodyParts::HP_WING, wingId);
}
void RawImageRenderCreature::SetTarget(int modelID, int weaponId, int wingId, float size, float offsetX, float offsetY,
                                       float rotation, int animationID, const Vec3& rootOffset) {
    halfBodyRootOffset = rootOffset;
    SetTarget(modelID, size, offsetX, offsetY, rotation, animationID);
    LoadWeapon(weaponId);
    LoadAttachment(eBodyParts::HP_WING, wingId);
}

}  // namespace client
