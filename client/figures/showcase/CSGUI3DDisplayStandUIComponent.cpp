#include "client/figures/showcase/CSGUI3DDisplayStandUIComponent.h"

#include "client/action/ActionDefine.h"
#include "client/action/ActionManager.h"
#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/creature/Creature.h"
#include "client/figures/DisplayModel.h"
#include "client/ui/models/FollowCamera.h"

namespace client {

using View = CSGUI3DDisplayStandUIComponent;

View::CSGUI3DDisplayStandUIComponent() : m_AnimatorControllerNameTag(AnimatorControllerNameTags::UIActorScene) {}
View::~CSGUI3DDisplayStandUIComponent() = default;

CSGUI3DShowCase* View::showcase() {
    if (!m_showcase && m_showcaseGameObject) {
        const auto* creator = m_showcaseGameObject->GetComponent<CSGUI3DShowCaseCreator>();
        m_showcase = creator ? creator->showcase() : m_showcaseGameObject->GetComponent<CSGUI3DShowCase>();
    }
    return m_showcase.get();
}
Actor* View::displayActor() const {
    return _creature ? _creature->actor() : nullptr;
}

// ---- initialisation and visibility

void View::Start() {
    if (!showcase()) return;
    m_UpdateTime = m_showcase->m_AnimationForceUpdateTime;
    m_showcase->SnapAll();
}
void View::OnDestroy() {
    if (_creature) Destroy(_creature->sceneObject());
}
void View::ShowModel() {
    if (displayActor()) _creature->SetModelRootActive(!isHidden_ && activeAndEnabled());
}
void View::HideActor(bool hide) {
    isHidden_ = hide;
    ShowModel();
}
void View::Open() {
    if (showcase()) m_showcase->SnapAll();
    sceneObject().SetActive(true);
}

// ---- the model

void View::SetTarget(int index, int modelID, const Vec3& position, const Vec3& rotation, int animationID, float idleId,
                     bool preSetPosFlag) {
    CSGUI3DDisplayStand* place = stand(index);
    if (!place) return;
    _target = CreaturePtr::emptyptr();
    if (_creature) _creature->sceneObject().SetActive(true);
    const bool isShown = displayActor() && modelID == _modelID;
    if (!isShown) _effectInfoDatas.clear();
    if (!isShown && displayActor()) {
        _skillID = -1;
        DisplayModel::StopSkill(*displayActor());
    }
    HideActor(modelID == -1);
    if (modelID == -1) return;
    _animationID = animationID;
    _idleID = idleId;
    _presetPosFlag = preSetPosFlag;
    _offset = position;
    _rotation = rotation;
    if (preSetPosFlag) Place(place->modelRoot());
    if (!displayActor()) MakeDisplayActor();
    StandOn(*place);
    if (isShown) return ShowAgain();
    _bodyLoadFinish = false;
    _modelID = modelID;
    displayActor()->ResetModelRootRotation();
    displayActor()->LoadMainAsset(modelID);
    // If the body is already loaded, the actor doesn't call back, so the callback is called here. This happens if an
    // unknown id is requested while model 1 is shown, since model 1 replaces unknown ones.
    if (!_bodyLoadFinish && displayActor()->IsBodyReady())
        OnBodyLoaded(*displayActor()->GetAttachmentSlot(eBodyParts::BODY));
}

void View::ShowAgain() {
    if (!_presetPosFlag) Place(*_creature->transform().parent());
    Open();
    if (_animationID >= 0) displayActor()->SetAnimator(_animationID, false);
    if (_idleID >= 0) displayActor()->SetAnimatorIdleID(_idleID);
    onBodyPartLoaded(0, _modelID, false);
}

void View::MakeDisplayActor() {
    _creature = &DisplayModel::CreateCreature(halfBodyRootOffset);
    Actor& actor = *_creature->actor();
    actor.SetRendererLOD(m_RendererLOD);
    const Ref<View> self = this;
    actor.SetBodyLoadCallback(
        [self](AttachmentSlot& slot, bool) {
            if (self) self->OnBodyLoaded(slot);
        },
        [self](AttachmentSlot& slot, bool) {
            if (self) self->OnPartLoaded(slot);
        });
}

void View::StandOn(CSGUI3DDisplayStand& stand) {
    Transform &figure = _creature->transform(), &root = stand.modelRoot();
    displayActor()->SetRendererLayer(m_RendererLayer ? m_RendererLayer : stand.usingLayer());
    if (figure.parent() == &root) return;
    figure.SetParent(&root, Placement::Local);
    figure.SetLocalScale(stand.useWorldScale ? Vec3::one / root.lossyScale() : Vec3::one);
    if (_bodyLoadFinish) Place(root);
}
void View::Place(Transform& root) const {
    root.SetLocalPosition(_offset);
    root.SetLocalEulerAngles(_rotation);
}

void View::OnBodyLoaded(AttachmentSlot& slot) {
    Actor* actor = displayActor();
    if (!actor) return;
    _bodyLoadFinish = true;
    if (!_presetPosFlag && _creature->transform().parent()) Place(*_creature->transform().parent());
    if (Camera* eye = camera(); eye && eye->orthographic && _size > 0) eye->orthographicSize = _size;
    if (!isHidden_ && !WeakPtrUtils::IsValid(_target)) Open();
    ShowModel();
    // A new controller begins with its initial state, so it is set before CatchUp plays the animation.
    if (auto* control = actor->sceneObject().GetComponentInChildren<ActorAnimControl>(true))
        control->SetRuntimeAnimatorController(m_AnimatorControllerNameTag);
    CatchUp(*actor);
    if (slot.gameObject() && showcase()) m_showcase->Apply(*slot.gameObject());
    onBodyPartLoaded(0, slot.GetConfigID(), true);
}

// Applies everything that was requested while the body was loading.
void View::CatchUp(Actor& actor) {
    if (_animationID > 0) actor.SetAnimator(_animationID, false);
    if (_skillID > 0) UseSkill(_skillID);
    if (_idleID >= 0) actor.SetAnimatorIdleID(_idleID);
    if (m_UpdateTime >= 0) actor.ForceUpdateAnimator(m_UpdateTime);
    if (const int weapon = std::exchange(_weaponLoadID, -1); weapon != -1) LoadWeapon(weapon);
    for (const EffectInfoData& each : std::exchange(_effectInfoDatas, {}))
        PlayEffect(each.hangPoint, each.effectID, each.offset);
}

void View::OnPartLoaded(AttachmentSlot& slot) {
    ShowModel();
    if (_animationID > 0)
        slot.ForEachAnimControl(
            [this](ActorAnimControl& each) { each.SetAnimationState(_animationID, false, 1, true); });
    if (slot.gameObject() && showcase()) m_showcase->Apply(*slot.gameObject());
    onBodyPartLoaded(int(slot.bodyPartID), slot.GetConfigID(), true);
}

// ---- attached parts

void View::LoadWeapon(int id) {
    if (!_bodyLoadFinish) {
        _weaponLoadID = id;
        return;
    }
    if (id < 1) {
        LoadAttachment(eBodyParts::HP_LH, 0);
        return LoadAttachment(eBodyParts::HP_RH, 0);
    }
    _weaponID = id;
    if (displayActor()) DisplayModel::LoadWeapon(*displayActor(), id);
}
void View::LoadForearm(int id) {
    if (id <= 0) return;
    LoadAttachment(eBodyParts::HP_LFOREARM, id);
    LoadAttachment(eBodyParts::HP_RFOREARM, id + 1);
}
void View::LoadAttachment(eBodyParts part, int id) {
    Actor* actor = displayActor();
    if (!actor) return;
    id != 0 ? actor->LoadAttachment(part, id) : actor->RemoveAttachment(part);
}
void View::HideModelAttchmentPoint(bool hide, const std::string& partkey, const std::string& keyStr) {
    if (displayActor()) displayActor()->HideAttchmentPoint(hide, ActorModelConfig::GetPartEnum(partkey), keyStr);
}

// ---- animation, skills and effects

void View::PlayerAnimation(int animationId) {
    if (animationId > 0 && displayActor()) displayActor()->SetAnimator(animationId, true);
}
void View::SetIdleID(float value) {
    _idleID = value;
    if (displayActor()) displayActor()->SetAnimatorIdleID(value);
}
void View::ForceUpdateAnimator(float updateTime) {
    m_UpdateTime = updateTime;
    if (displayActor()) displayActor()->ForceUpdateAnimator(updateTime);
}

void View::UseSkill(int skillId) {
    _skillID = skillId;
    if (!_bodyLoadFinish || !displayActor()) return;
    _skillID = -1;
    ActionManager* show = DisplayModel::SetupSkill(*displayActor(), skillId);
    if (!show) return;
    show->CurrentActionRunner().SetRunnerCompleteAction([self = Ref<View>(this)](ActionStatus status) {
        if (self) self->onSkillComplete(int(status));
    });
    show->SetSharedVariable(B_ISDETECTGROUND, false);
    show->EnableAction();
}

void View::PlayEffect(const std::string& hangPoint, int effectID, const Vec3& offset) {
    if (!_bodyLoadFinish) {
        _effectInfoDatas.push_back({hangPoint, effectID, offset});
        return;
    }
    if (!displayActor()) return;
    const auto loaded = [self = Ref<View>(this)](SceneObject& effect) {
        if (self && self->showcase()) self->m_showcase->Apply(effect);
    };
    const int handle = displayActor()->PlayEffect(hangPoint, effectID, offset, loaded, 0);
    if (handle == -1) return;
    StopEffet(hangPoint);
    m_Effecthandles[hangPoint] = handle;
}
void View::StopEffet(const std::string& hangPoint) {
    auto found = m_Effecthandles.find(hangPoint);
    if (found == m_Effecthandles.end()) return;
    const int handle = found->second;
    m_Effecthandles.erase(found);
    EffectSystemLocator::effectManager->StopEffect(handle);
}
void View::RemoveAllEffect() {
    _effectInfoDatas.clear();
    for (const auto& [hangPoint, handle] : std::exchange(m_Effecthandles, {}))
        EffectSystemLocator::effectManager->StopEffect(handle);
}

// ---- an existing creature

void View::SetTarget(const std::shared_ptr<CreaturePtr>& target, int animationID) {
    _animationID = animationID;
    if (_creature) _creature->sceneObject().SetActive(false);
    _target = target;
    if (WeakPtrUtils::IsValid(_target)) Open();
}
void View::SetTarget(int64_t handle, int animationID) {
    if (const Creature* found = FindCreature(handle)) SetTarget(found->creaturePtr(), animationID);
}

// ---- stands and camera

void View::LoadDisplayStand(int standID, const std::string& assetBundleName, const std::string& assetName, int id,
                            bool unloadOld) {
    if (showcase()) m_showcase->LoadDisplayStand(standID, assetBundleName, assetName, id, nullptr, unloadOld);
}
void View::SetStandLocation(int standID, int id, const Vec3& localPositon, const Vec3& localEulerAngles) {
    if (showcase()) m_showcase->SetStandLocation(standID, id, localPositon, localEulerAngles);
}
int View::PlayStandEffect(int index, int effectID, const Vec3& offset) {
    CSGUI3DDisplayStand* found = stand(index);
    return found ? found->PlayEffect(effectID, offset) : -1;
}
void View::PlayStandEffect(int index, const std::vector<int>& effectIDs) {
    if (CSGUI3DDisplayStand* found = stand(index)) found->PlayEffect(effectIDs);
}
void View::SetEffectRootLocation(int index, const Vec3& localPostion, const Vec3& localAngle) {
    if (CSGUI3DDisplayStand* found = stand(index)) found->SetEffectRootLocation(localPostion, localAngle);
}
void View::RemoveStandEffect(int index, int id) {
    if (CSGUI3DDisplayStand* found = stand(index)) found->RemoveRootEffect(id);
}
void View::RemoveStandEffect(int index) {
    if (CSGUI3DDisplayStand* found = stand(index)) found->RemoveRootEffect();
}

void View::SnapToTarget(int index) {
    if (CSGUI3DDisplayStand* found = stand(index)) found->SnapToTarget();
}
void View::SnapToTarget(int index, float distance) {
    if (CSGUI3DDisplayStand* found = stand(index)) found->distanceZ = distance;
    SnapToTarget(index);
}
void View::SetProjection(bool isOrthographic) {
    if (camera()) camera()->orthographic = isOrthographic;
}
void View::SetCameraFOV(float fov) {
    if (camera()) camera()->fieldOfView = fov;
}
void View::SetOrthographicSize(float size) {
    if (camera()) camera()->orthographicSize = size;
}

// ---- touch input

void View::Turn(const PointerEventData& eventData) {
    if (IsRotation && displayActor()) displayActor()->modelRoot().Rotate({0, -RotationSpeed * eventData.delta.x, 0});
}
void View::OnBeginTouchActor(const Vec3& pos) {
    const Transform* parent = transform().parent();
    const Vec3 local = parent ? parent->InverseTransformPoint(pos) : pos;
    const auto* follower = camera() ? camera()->GetComponent<FollowCamera>() : nullptr;
    if (!follower || !follower->mCamera) return;
    const Vec2 point = GetViewPointOnTouch(local.xy(), transform().localPosition().xy());
    if (const Actor* actor = DisplayModel::ActorAt(*follower->mCamera, point)) rotation_root = &actor->modelRoot();
}
Vec2 View::GetViewPointOnTouch(const Vec2& l_pos_p, const Vec2& l_pos) const {
    return DisplayModel::ViewPoint(RectTransform::Of(sceneObject()).pivot(), l_pos_p - l_pos, {m_width, m_height});
}

// ---- overloads of SetTarget

void View::SetTarget(int index, int modelID, const DisplayParts& parts, float size, const Vec3& position,
                     const Vec3& rotation, int animationID, const Vec3& rootOffset, float idleId) {
    halfBodyRootOffset = rootOffset;
    _size = size;
    SetTarget(index, modelID, position, rotation, animationID, idleId, false);
    if (parts.weapon >= 0) LoadWeapon(parts.weapon);
    if (parts.wing >= 0) LoadWing(parts.wing);
    if (parts.head >= 0) LoadHead(parts.head);
    if (parts.forearm >= 0) LoadForearm(parts.forearm);
    if (parts.pelvis >= 0) LoadPelvisid(parts.pelvis);
}
void View::SetTarget(int index, int modelID, float size, float offsetX, float offsetY, float rotation, int animationID,
                     const std::optional<Vec3>& rootOffset) {
    if (rootOffset) halfBodyRootOffset = *rootOffset;
    _size = size;
    SetTarget(index, modelID, Vec3{offsetX, offsetY, 0}, Vec3{0, rotation, 0}, animationID, -1, false);
}
void View::SetTarget(int index, int modelID, const DisplayParts& parts, float size, float offsetX, float offsetY,
                     float rotation, int animationID, const std::optional<Vec3>& rootOffset) {
    SetTarget(index, modelID, size, offsetX, offsetY, rotation, animationID, rootOffset);
    LoadAll(parts);
}
void View::SetTargetWithPerspective(int index, const std::vector<int>& component_ids, const Vec3& position,
                                    const Vec3& rotation, const Vec3& offset, float distance, int animID, float idleID,
                                    bool preSetPosFlag) {
    const auto id = [&](size_t place) { return component_ids.at(place); };
    const DisplayParts parts{id(1), id(2), id(3), id(4), id(5)};
    halfBodyRootOffset = offset;
    if (CSGUI3DDisplayStand* found = stand(index)) found->distanceZ = distance;
    SetTarget(index, id(0), position, rotation, animID, idleID, preSetPosFlag);
    LoadAll(parts);
}
void View::LoadAll(const DisplayParts& parts) {
    LoadWeapon(parts.weapon);
    LoadWing(parts.wing);
    LoadHead(parts.head);
    LoadForearm(parts.forearm);
    LoadPelvisid(parts.pelvis);
}

void View::TESTLOAD() {
    _size = float(m_testCamSize);
    SetTarget(0, m_testModelID, Vec3(), Vec3(), -1, -1, false);
}

}  // namespace client
