#include "client/entity/creature/CreatureBody.h"

#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/creature/AnimatorStateEvents.h"
#include "client/entity/creature/BodyPartClaims.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/AssetCacheModule.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/looks/RefreshAllBodyPartsModule.h"
#include "client/entity/looks/ShadowModule.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/settings/FlowObjectEntityAttrMapping.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/frame/config/OptionInterface.h"
#include "engine/core/Log.h"

namespace client {

using enum LoadModuleFunctionType;

void CreatureBody::AddActor() {
    m_Actor = &sceneObject().GetOrAddComponent<Actor>();
    m_Actor->SetOwner(*this);
    AddLateUpdateEvent(*m_Actor);
    sceneObject().GetOrAddComponent<AnimatorStateEvents>();
}
void CreatureBody::InitActor() {
    AddActor();
    m_Actor->SetBodyLoadCallback([this](AttachmentSlot& slot, bool changed) { OnBodyPartChanged(slot, changed); },
                                 [this](AttachmentSlot& slot, bool changed) { OnAttachmentChanged(slot, changed); });
}

std::shared_ptr<IAddonEnableData> CreatureBody::modelBuilder() const {
    return hasActor() ? actor()->actorModelBuilder() : nullptr;
}

void CreatureBody::SetRendererLayer(int layer) {
    if (hasActor()) actor()->SetRendererLayer(layer);
}

// ---- requests to change the model

void CreatureBody::UpdateLoadRequest(LoadModuleFunctionType type, int slot, int id, bool changeImmediate) {
    if (id != 0 && !changeImmediate) return loadModule()->AddLoadRequest(type, slot, id);
    LoadModule* waiting = id != 0 ? loadModule() : FindModule<LoadModule>();
    if (!waiting) return;  // no part was ever loaded, so there is none to remove
    waiting->RemoveLoadRequest(type, slot);
    LoadModule::Execution(self(), type, slot, id);
}

void CreatureBody::ChangeBody(int id) {
    // A shape-shifted creature keeps its model: the request below will be refused.
    if (!GetAbnormalCondition(eAbnormalConditions::eShapeShift)) {
        if (hasActor()) actor()->SetToLoadBodyID(id);
        SetupColliderModuleAndShadow(id);
    }
    UpdateLoadRequest(loadBody, 0, id, false);
}
void CreatureBody::ChangeWeapon(int id) {
    UpdateLoadRequest(loadWeapon, 0, id, false);
}
void CreatureBody::ChangeLook(eOutfitParts::Part look, int id, bool changeImmediate) {
    UpdateLoadRequest(loadLook, look, id, changeImmediate);
}
void CreatureBody::ChangeBodyPart(eBodyParts part, int partID) {
    UpdateLoadRequest(loadBodyPart, int(part), partID, false);
}
void CreatureBody::ChangeFlowObject(int flowObjectType, int id, bool changeImmediate) {
    UpdateLoadRequest(loadFlowObject, flowObjectType, id, changeImmediate);
}

void CreatureBody::ChangeWing(int id) {
    ChangeBodyPart(eBodyParts::HP_WING, id);
}
void CreatureBody::ChangeMask(int id) {
    ChangeBodyPart(eBodyParts::HP_MASK, id);
}
void CreatureBody::ChangeHead(int id) {
    ChangeBodyPart(eBodyParts::HP_HEAD, id);
}
void CreatureBody::ChangePelvisid(int id) {
    ChangeBodyPart(eBodyParts::HP_PELVIS, id);
}
void CreatureBody::ChangeLForearm(int id) {
    ChangeBodyPart(eBodyParts::HP_LFOREARM, id);
}
void CreatureBody::ChangeForearm(int id) {
    ChangeBodyPart(eBodyParts::HP_RFOREARM, id);
}
void CreatureBody::ChangeShenWen(int id) {
    ChangeBodyPart(eBodyParts::HP_BACK, id);
}

// ---- hiding parts

static auto& ClaimedParts(eBodyParts part) {
    static auto* all = new std::unordered_map<eBodyParts, ClaimsByObject<std::shared_ptr<CreaturePtr>, bool>>;
    return (*all)[part];
}
static void HidePart(const CreatureBody& creature, eBodyParts part, bool hide) {
    if (creature.hasActor()) creature.actor()->HideAttchmentPoint(hide, ActorModelConfig::GetPartName(part));
}
void ClaimBodyPart(Claim<bool>& claim, CreatureBody& creature, eBodyParts part, bool hide) {
    const AttachmentSlot* slot = creature.hasActor() ? creature.actor()->GetAttachmentSlot(part) : nullptr;
    const std::shared_ptr<CreaturePtr> life = creature.creaturePtr();
    ClaimedParts(part).Set(claim, life, hide, slot && !creature.IsBodyPartVisible(*slot), {[life, part](bool hides) {
                               if (auto* still = dynamic_cast<CreatureBody*>(life->rawObject()))
                                   HidePart(*still, part, hides);
                           }});
}
void CreatureBody::HideBodyPart(bool hide, eBodyParts bodyPart) {
    if (!ClaimedParts(bodyPart).Assign(creaturePtr(), hide)) HidePart(*this, bodyPart, hide);
}
void CreatureBody::HideWeapon(bool hide) {
    HideBodyPart(hide, eBodyParts::HP_LH);
    HideBodyPart(hide, eBodyParts::HP_RH);
}

// ---- changing all parts at once

void CreatureBody::RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts) {
    RefreshAllBodyParts(modelId, weaponId, bodyParts, modelAssetCacheTime);
}
void CreatureBody::RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts,
                                       float inputModelAssetCacheTime) {
    if (inputModelAssetCacheTime > 0) assetCacheModule()->CacheModelAssets(inputModelAssetCacheTime);
    ChangeBody(modelId);
    RefreshWeaponBodyParts(weaponId, bodyParts);
}
void CreatureBody::RefreshWeaponBodyParts(int weaponId, const std::vector<int>& bodyParts) {
    ChangeWeapon(weaponId);
    for (size_t i = 0; i < bodyParts.size(); i += 2)
        ChangeBodyPart(eBodyParts(bodyParts[i]), At(bodyParts, ptrdiff_t(i + 1)));
}

void CreatureBody::CacheBodyPartAssets(int modelId, const std::vector<int>& bodyParts, float cacheTime) {
    if (const charModelInfo* body = ActorModelConfig::GetBodyConfig(modelId))
        assetCacheModule()->CacheModelIAttachment(*body, cacheTime);
    for (size_t i = 0; i < bodyParts.size(); i += 2) {
        const int id = At(bodyParts, ptrdiff_t(i + 1));
        const std::string& part = ActorModelConfig::GetPartName(eBodyParts(bodyParts[i]));
        if (const attachmentInfo* row = ActorModelConfig::GetAttachmentConfig(part, id))
            assetCacheModule()->CacheModelIAttachment(*row, cacheTime);
    }
}

void CreatureBody::SetAllBodyPartsDirty() {
    refreshAllBodyPartsModule()->SetDirty();
}
void CreatureBody::RefreshVisible() {
    RefreshBodyParts();
    RefreshFlowObjects();
}

// ---- callbacks of the actor

void CreatureBody::OnModelGoes() {
    if (StateEffectManager* effects = FindModule<StateEffectManager>()) effects->OnModelGoes();
}
void CreatureBody::OnAttachmentChanged(AttachmentSlot& slot, bool) {
    if (!IsBodyPartVisible(slot)) slot.MarkHide();
    if (StateEffectManager* effects = FindModule<StateEffectManager>()) effects->OnModelChanged();
}
bool CreatureBody::IsBodyPartVisible(const AttachmentSlot& slot) const {
    return !slot.isHidden;
}

// ---- fitting the capsule and the shadow to the model

void CreatureBody::SetupColliderModuleAndShadow(int bodyID) {
    const charModelInfo* row = ActorModelConfig::GetBodyConfig(bodyID);
    if (!row)
        return LogError("unable to find body config {},entityType:{}", bodyID,
                        TypeOf<eEntityType>().EnumName(entityType()));
    SetupColliderModule(*row);
    SetupShadowWhenBodyLoaded(row->ShadowScale);
}
void CreatureBody::SetupColliderModule(const charModelInfo& row) {
    const SharedList<float> bounds = row.GetBounds();
    if (bounds.size() < 5) return LogError("unable to find body Bounds config {}", row.id);
    ColliderModule& capsule = *colliderModule();
    capsule.Setup(bounds);
    m_HitMassRaduis = row.HitRadius > 0 ? row.HitRadius : capsule.radius();
    m_HitMassCenter.y = row.HitHeight > 0 ? row.HitHeight : capsule.height() / 2;
}

// ---- attachment points and nodes

bool CreatureBody::HasAttachmentPoint(const std::string& HPName, bool isMount) const {
    Transform* place = nullptr;
    return hasActor() && (isMount ? actor()->GetMountAttachmentPoint(HPName, place, false)
                                  : actor()->GetAttachmentPoint(HPName, place, false));
}

static Transform* FirstActive(Transform& node, const std::string& name) {
    const bool isBeginning = name.starts_with('^');
    if (isBeginning ? node.name().starts_with(name.substr(1)) : node.name() == name) return &node;
    for (size_t i = 0; i < node.children().size(); ++i) {
        Transform& child = *node.children()[i];
        if (!child.sceneObject().activeSelf()) continue;
        if (Transform* found = FirstActive(child, name)) return found;
    }
    return nullptr;
}
bool CreatureBody::FindTransform(const std::string& HPName, Transform*& found) {
    if (HPName.empty()) throw BadArgument("a node without a name was looked for");
    return (found = FirstActive(transform(), HPName)) != nullptr;
}

// ---- attributes

void CreatureBody::OnIntChange(int key, int new_value, int old_value) {
    CreatureCore::OnIntChange(key, new_value, old_value);
    refreshAllBodyPartsModule()->OnIntAttrChange(key, new_value, old_value);
}
void CreatureBody::OnUIntChange(int key, uint32_t new_value, uint32_t old_value) {
    CreatureCore::OnUIntChange(key, new_value, old_value);
    refreshAllBodyPartsModule()->OnIntAttrChange(key, int(new_value), int(old_value));
}
bool CreatureBody::IntAttrChangeHandler(int key, int old_value) {
    return CreatureCore::IntAttrChangeHandler(key, old_value) ||
           (FlowObjectEntityAttrMapping::instance &&
            FlowObjectEntityAttrMapping::instance->ChangeFlowObjects(*this, key));
}

// ---- shadow

void CreatureBody::InitializeShadowType(int shadowType) {
    if (ShadowType(shadowType) != ShadowType::none) shadowModule()->InitializeShadowType(ShadowType(shadowType));
}
void CreatureBody::SetupShadowWhenBodyLoaded(float scale) {
    m_ShadowScale = scale;
    if (auto* shadow = FindModule<ShadowModule>()) shadow->ApplyShadowType();
}
bool CreatureBody::isProjectShadowEnabled() const {
    return OptionInterface::EnableEntityShadow();
}
bool CreatureBody::showShadow() const {
    const auto* shadow = FindModule<ShadowModule>();
    return shadow && shadow->showShadow();
}
void CreatureBody::SetShowShadow(bool value) {
    if (auto* shadow = FindModule<ShadowModule>()) shadow->SetShowShadow(value);
}

}  // namespace client
