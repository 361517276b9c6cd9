/*
 * Turns requests for a body, weapon, parts and followers into queued loads or immediate changes,
 * and keeps capsule, shadow and hidden parts in step. The Change methods meet in
 * UpdateLoadRequest, which either queues in the LoadModule or executes at once; the Internal
 * methods are what a request comes to. The actor reports back through the callbacks set in
 * InitActor when parts have changed. Much of the state sits in modules: the plain accessors are
 * used where a module is needed, while FindModule serves calls that have nothing to do without
 * one.
 */
#include "client/entity/creature/CreatureAppearance.h"

#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/creature/AnimatorStateEvents.h"
#include "client/entity/creature/BodyPartClaims.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/AssetCacheModule.h"
#include "client/entity/looks/HaloModule.h"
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

void CreatureAppearance::AddActor() {
    m_Actor = &sceneObject().GetOrAddComponent<Actor>();
    m_Actor->SetOwner(*this);
    AddLateUpdateEvent(*m_Actor);
    sceneObject().GetOrAddComponent<AnimatorStateEvents>();
}
void CreatureAppearance::InitActor() {
    // The actor has to exist before its callbacks can be set. They capture this, so the actor may
    // use them only while the creature lives.
    AddActor();
    m_Actor->SetBodyLoadCallback([this](AttachmentSlot& slot, bool changed) { OnBodyPartChanged(slot, changed); },
                                 [this](AttachmentSlot& slot, bool changed) { OnAttachmentChanged(slot, changed); });
}

std::shared_ptr<IAddonEnableData> CreatureAppearance::modelBuilder() const {
    return hasActor() ? actor()->actorModelBuilder() : nullptr;
}

void CreatureAppearance::SetRendererLayer(int layer) {
    // The layer isn't stored here, so a call before there is an actor has no effect.
    if (hasActor()) actor()->SetRendererLayer(layer);
}

// ---- requests

void CreatureAppearance::UpdateLoadRequest(LoadModuleFunctionType type, int slot, int id, bool changeImmediate) {
    // Only a real id that isn't urgent waits in the queue. Removals and immediate changes go on
    // below.
    if (id != 0 && !changeImmediate) return loadModule()->AddLoadRequest(type, slot, id);
    // A removal only looks for the module and doesn't make one. An immediate load does make it,
    // though it queues nothing, so that a later removal finds it and isn't dropped by the next
    // check.
    LoadModule* waiting = id != 0 ? loadModule() : FindModule<LoadModule>();
    if (!waiting) return;  // it never wore anything
    // The waiting request for the same type and slot goes first, or it would load later and undo
    // this change. After ChangeWeapon(5) and then ChangeWeapon(0), the queued 5 is dropped and 0
    // is executed.
    waiting->RemoveLoadRequest(type, slot);
    LoadModule::Execution(self(), type, slot, id);
}

void CreatureAppearance::ChangeBody(int id) {
    if (!GetAbnormalCondition(eAbnormalConditions::eShapeShift)) {  // else it is refused
        if (hasActor()) actor()->SetToLoadBodyID(id);
        // Capsule and shadow come from the config row, so they fit the new body before its model
        // has loaded.
        SetupColliderModuleAndShadow(id);
    }
    // Sent even while the shape is shifted; only the preparation above is skipped then.
    UpdateLoadRequest(loadBody, 0, id, false);
}
void CreatureAppearance::ChangeWeapon(int id) {
    // Slot 0, since the type alone identifies this request. Body parts and flow objects use the
    // slot to tell their kinds apart.
    UpdateLoadRequest(loadWeapon, 0, id, false);
}
void CreatureAppearance::ChangeFabao(int id) {
    UpdateLoadRequest(loadFabao, 0, id, false);
}
void CreatureAppearance::ChangeLingZhu(int id) {
    UpdateLoadRequest(loadLingZhu, 0, id, false);
}
void CreatureAppearance::ChangeFlag(int id, bool changeImmediate) {
    UpdateLoadRequest(loadFlag, 0, id, changeImmediate);
}
void CreatureAppearance::ChangeHalo(int id) {
    UpdateLoadRequest(loadHalo, 0, id, false);
}
void CreatureAppearance::ChangeRune(int id) {
    UpdateLoadRequest(loadRune, 0, id, false);
}
void CreatureAppearance::ChangeJingLing(int id) {
    UpdateLoadRequest(loadJingLing, 0, id, false);
}
void CreatureAppearance::ChangeThrone(int id) {
    UpdateLoadRequest(loadThrone, 0, id, false);
}
void CreatureAppearance::ChangeBodyPart(eBodyParts part, int partID) {
    // With the part as slot, taking off a wing drops only the wing's waiting request and leaves
    // the mask's alone.
    UpdateLoadRequest(loadBodyPart, int(part), partID, false);
}
void CreatureAppearance::ChangeFlowObject(int flowObjectType, int id, bool changeImmediate) {
    UpdateLoadRequest(loadFlowObject, flowObjectType, id, changeImmediate);
}

void CreatureAppearance::ChangeWing(int id) {
    ChangeBodyPart(eBodyParts::HP_WING, id);
}
void CreatureAppearance::ChangeMask(int id) {
    ChangeBodyPart(eBodyParts::HP_MASK, id);
}
void CreatureAppearance::ChangeHead(int id) {
    ChangeBodyPart(eBodyParts::HP_HEAD, id);
}
void CreatureAppearance::ChangePelvisid(int id) {
    ChangeBodyPart(eBodyParts::HP_PELVIS, id);
}
void CreatureAppearance::ChangeLForearm(int id) {
    ChangeBodyPart(eBodyParts::HP_LFOREARM, id);
}
void CreatureAppearance::ChangeForearm(int id) {
    // This one is the right forearm; the left has its own method.
    ChangeBodyPart(eBodyParts::HP_RFOREARM, id);
}
void CreatureAppearance::ChangeShenWen(int id) {
    // Uses the back part, so it shares its request slot with anything else sent to HP_BACK.
    ChangeBodyPart(eBodyParts::HP_BACK, id);
}

// ---- what they come to

void CreatureAppearance::ChangeHaloInternal(int haloID) {
    // Id 0 without a module means there is nothing to take off, so no module is made for it. Runes
    // and thrones follow the same rule.
    if (haloID != 0 || FindModule<HaloModule>()) haloModule()->SetModel(haloID);
}
void CreatureAppearance::ChangeRuneInternal(int runeID) {
    if (runeID != 0 || FindModule<RuneModule>()) runeModule()->SetModel(runeID);
}
void CreatureAppearance::ChangeThroneInternal(int ID) {
    if (ID != 0 || FindModule<ThroneModule>()) throneModule()->SetModel(ID);
}

static auto& ClaimedParts(eBodyParts part) {
    // One table for all creatures, with claims kept by part and then by creature. It is never
    // deleted, so claims released during shutdown still find it.
    static auto* all = new std::unordered_map<eBodyParts, ClaimsByObject<std::shared_ptr<CreaturePtr>, bool>>;
    return (*all)[part];
}
static void HidePart(const CreatureAppearance& creature, eBodyParts part, bool hide) {
    if (creature.hasActor()) creature.actor()->HideAttchmentPoint(hide, ActorModelConfig::GetPartName(part));
}
void ClaimBodyPart(Claim<bool>& claim, CreatureAppearance& creature, eBodyParts part, bool hide) {
    // The slot tells whether the part is hidden at this moment. Without an actor or a slot it
    // counts as shown.
    const AttachmentSlot* slot = creature.hasActor() ? creature.actor()->GetAttachmentSlot(part) : nullptr;
    const std::shared_ptr<CreaturePtr> life = creature.creaturePtr();
    // The callback keeps the life pointer instead of the creature and asks it for the object on
    // each call. When that gives no creature, the cast yields null and nothing is hidden.
    ClaimedParts(part).Set(claim, life, hide, slot && !creature.IsBodyPartVisible(*slot), {[life, part](bool hides) {
                               if (auto* still = dynamic_cast<CreatureAppearance*>(life->rawObject()))
                                   HidePart(*still, part, hides);
                           }});
}
void CreatureAppearance::HideBodyPart(bool hide, eBodyParts bodyPart) {
    // The claims get the value first. The model is changed directly only when Assign doesn't take
    // it, so a claim isn't bypassed.
    if (!ClaimedParts(bodyPart).Assign(creaturePtr(), hide)) HidePart(*this, bodyPart, hide);
}
void CreatureAppearance::HideWeapon(bool hide) {
    HideBodyPart(hide, eBodyParts::HP_LH);
    HideBodyPart(hide, eBodyParts::HP_RH);
}

// ---- all at once

void CreatureAppearance::RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts) {
    RefreshAllBodyParts(modelId, weaponId, bodyParts, modelAssetCacheTime);
}
void CreatureAppearance::RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts,
                                             float inputModelAssetCacheTime) {
    // Runs before the changes below, while the creature still wears its old model, because
    // removals among them act at once. A time of 0 or less skips caching.
    if (inputModelAssetCacheTime > 0) assetCacheModule()->CacheModelAssets(inputModelAssetCacheTime);
    ChangeBody(modelId);
    RefreshWeaponBodyParts(weaponId, bodyParts);
}
void CreatureAppearance::RefreshWeaponBodyParts(int weaponId, const std::vector<int>& bodyParts) {
    ChangeWeapon(weaponId);
    // Walks the list in pairs: {3, 501, 7, 0} asks for 501 on part 3 and clears part 7. The length
    // has to be even, as each step also reads the entry after its own.
    for (size_t i = 0; i < bodyParts.size(); i += 2)
        ChangeBodyPart(eBodyParts(bodyParts[i]), At(bodyParts, ptrdiff_t(i + 1)));
}

void CreatureAppearance::CacheBodyPartAssets(int modelId, const std::vector<int>& bodyParts, float cacheTime) {
    if (const charModelInfo* body = ActorModelConfig::GetBodyConfig(modelId))
        assetCacheModule()->CacheModelIAttachment(*body, cacheTime);
    // Only assets are cached here and nothing worn changes. Rows are found by part name and id
    // together, and pairs without a row are skipped.
    for (size_t i = 0; i < bodyParts.size(); i += 2) {
        const int id = At(bodyParts, ptrdiff_t(i + 1));
        const std::string& part = ActorModelConfig::GetPartName(eBodyParts(bodyParts[i]));
        if (const attachmentInfo* row = ActorModelConfig::GetAttachmentConfig(part, id))
            assetCacheModule()->CacheModelIAttachment(*row, cacheTime);
    }
}

void CreatureAppearance::SetAllBodyPartsDirty() {
    refreshAllBodyPartsModule()->SetDirty();
}
void CreatureAppearance::RefreshVisible() {
    RefreshBodyParts();
    RefreshFlowObjects();
}

// ---- from the actor

void CreatureAppearance::OnModelGoes() {
    if (StateEffectManager* effects = FindModule<StateEffectManager>()) effects->OnModelGoes();
}
void CreatureAppearance::OnAttachmentChanged(AttachmentSlot& slot, bool) {
    // Hiding comes before the effects hear of the change, so they meet the part in its final
    // state. The base check only marks a slot that is already hidden; an override can hide more.
    if (!IsBodyPartVisible(slot)) slot.MarkHide();
    if (StateEffectManager* effects = FindModule<StateEffectManager>()) effects->OnModelChanged();
}
bool CreatureAppearance::IsBodyPartVisible(const AttachmentSlot& slot) const {
    return !slot.isHidden;
}

// ---- its capsule and shadow fit its body

void CreatureAppearance::SetupColliderModuleAndShadow(int bodyID) {
    const charModelInfo* row = ActorModelConfig::GetBodyConfig(bodyID);
    // An unknown body leaves the previous capsule and shadow as they were.
    if (!row)
        return LogError("unable to find body config {},entityType:{}", bodyID,
                        TypeOf<eEntityType>().EnumName(entityType()));
    SetupColliderModule(*row);
    SetupShadowWhenBodyLoaded(row->ShadowScale);
}
void CreatureAppearance::SetupColliderModule(const charModelInfo& row) {
    const SharedList<float> bounds = row.GetBounds();
    // Too few bounds leave the capsule and hit values unchanged, but the caller still sets the
    // shadow.
    if (bounds.size() < 5) return LogError("unable to find body Bounds config {}", row.id);
    ColliderModule& capsule = *colliderModule();
    // Must precede the hit values, which fall back on the capsule. With no hit sizes in the row, a
    // capsule of radius 0.5 and height 2 gives a hit radius of 0.5 and a centre at y 1; a
    // HitHeight of 1.4 puts the centre at 1.4.
    capsule.Setup(bounds);
    m_HitMassRaduis = row.HitRadius > 0 ? row.HitRadius : capsule.radius();
    m_HitMassCenter.y = row.HitHeight > 0 ? row.HitHeight : capsule.height() / 2;
}

// ---- places on it

bool CreatureAppearance::HasAttachmentPoint(const std::string& HPName, bool isMount) const {
    Transform* place = nullptr;
    // The place found is discarded; only whether it exists is returned.
    return hasActor() && (isMount ? actor()->GetMountAttachmentPoint(HPName, place, false)
                                  : actor()->GetAttachmentPoint(HPName, place, false));
}

static Transform* FirstActive(Transform& node, const std::string& name) {
    const bool isBeginning = name.starts_with('^');
    // A leading ^ asks for a prefix, so "^HP_" matches "HP_WING"; other names must match in full.
    // The node is tested before its children, so the creature's own node can be the result.
    if (isBeginning ? node.name().starts_with(name.substr(1)) : node.name() == name) return &node;
    for (size_t i = 0; i < node.children().size(); ++i) {
        Transform& child = *node.children()[i];
        // An inactive child hides its whole branch from the search. The starting node's own active
        // flag isn't checked. Each child's branch is searched to the bottom before the next child,
        // so a deep match in an earlier branch wins over a shallow one in a later branch.
        if (!child.sceneObject().activeSelf()) continue;
        if (Transform* found = FirstActive(child, name)) return found;
    }
    return nullptr;
}
bool CreatureAppearance::FindTransform(const std::string& HPName, Transform*& found) {
    // An empty name throws instead of returning false, and this holds for HasTransform too. A
    // plain miss sets found to null.
    if (HPName.empty()) throw BadArgument("a node without a name was looked for");
    return (found = FirstActive(transform(), HPName)) != nullptr;
}

// ---- attributes

void CreatureAppearance::OnIntChange(int key, int new_value, int old_value) {
    CreatureState::OnIntChange(key, new_value, old_value);
    refreshAllBodyPartsModule()->OnIntAttrChange(key, new_value, old_value);
}
void CreatureAppearance::OnUIntChange(int key, uint32_t new_value, uint32_t old_value) {
    CreatureState::OnUIntChange(key, new_value, old_value);
    // Unsigned attributes share the int handler. The bits are kept, so 4294967295 arrives there as
    // -1.
    refreshAllBodyPartsModule()->OnIntAttrChange(key, int(new_value), int(old_value));
}
bool CreatureAppearance::IntAttrChangeHandler(int key, int old_value) {
    // Flow objects are tried only if the base class didn't handle the key and a mapping exists.
    return CreatureState::IntAttrChangeHandler(key, old_value) ||
           (FlowObjectEntityAttrMapping::instance &&
            FlowObjectEntityAttrMapping::instance->ChangeFlowObjects(*this, key));
}

// ---- shadow

void CreatureAppearance::InitializeShadowType(int shadowType) {
    // Type none makes no shadow module, and without one showShadow stays false and SetShowShadow
    // does nothing.
    if (ShadowType(shadowType) != ShadowType::none) shadowModule()->InitializeShadowType(ShadowType(shadowType));
}
void CreatureAppearance::SetupShadowWhenBodyLoaded(float scale) {
    // Stored first and even without a module, so that a shadow set up later can read it.
    // shadowScale takes the larger of body and mount: 0.4 and 1.2 give 1.2.
    m_ShadowScale = scale;
    if (auto* shadow = FindModule<ShadowModule>()) shadow->ApplyShadowType();
}
bool CreatureAppearance::isProjectShadowEnabled() const {
    return OptionInterface::EnableEntityShadow();
}
bool CreatureAppearance::showShadow() const {
    const auto* shadow = FindModule<ShadowModule>();
    return shadow && shadow->showShadow();
}
void CreatureAppearance::SetShowShadow(bool value) {
    // The value isn't remembered without a module, so pausing before the shadow is initialized has
    // no effect on it.
    if (auto* shadow = FindModule<ShadowModule>()) shadow->SetShowShadow(value);
}

}  // namespace client
