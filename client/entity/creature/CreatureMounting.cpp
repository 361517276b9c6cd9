/*
 * Puts a creature on its mount and takes it off again, and lets creatures hang at named points of
 * each other. A change of the state bit or of the mount attribute ends in a load request or in its
 * removal; MountInternal and UnMountInternal then pass the result to the actor and keep m_MountID.
 * Carrying runs through the hook module of the carrier, while OnHook and OnUnHook change the one
 * who is carried and must mirror each other. Most calls to the actor are skipped while there is
 * none.
 */
#include "client/entity/creature/CreatureMounting.h"

#include "client/actor/model/Actor.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/CreatureMoments.h"
#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/modules/CreatureHookModule.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/trains/Train.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/tables/BuffEffectTables.h"

namespace client {

// The shift binds before the `&`, so this tests the value 4: state 6 (4 + 2) rides, state 3 (2 +
// 1) does not.
static bool HasMountBit(int state) {
    return state & 1 << 2;
}

bool CreatureMounting::IsMounting() const {
    return HasMountBit(GetAttrInt(creature_def::P_STATE));
}

// Acts when the ride bit flips, not on other changes of the state: 1 to 5 mounts, 5 to 1 gets off,
// 5 to 7 does nothing.
void CreatureMounting::OnStateChangeCheckMount(int newValue, int oldValue) {
    if (HasMountBit(newValue) == HasMountBit(oldValue)) return;
    // The 0 says that no earlier mount has to be left first.
    if (HasMountBit(newValue))
        MountByAttribute(0);
    else
        UnMount(true);
}

// The new id is read from the attribute; `oldValue` serves just to tell whether a mount must be
// left before the next is requested.
void CreatureMounting::MountByAttribute(int oldValue) {
    const int id = GetAttrInt(actor_def::P_MOUNT);
    if (id == 0) return UnMount(true);
    if (oldValue != 0) UnMount(false);
    Mount(id);
}
void CreatureMounting::Mount(int id) {
    if (id < 1) return UnMount(true);
    // An id that arrives before the ride bit requests nothing. When the bit flips later,
    // OnStateChangeCheckMount reads the attribute again and comes back here.
    if (IsMounting()) loadModule()->AddLoadRequest(LoadModuleFunctionType::loadMount, 0, id);
}
void CreatureMounting::UnMount(bool isRestoreWeanpon) {
    LoadModule* waiting = FindModule<LoadModule>();
    // Without a load module it ends here, and m_MountID and the actor stay as they are.
    if (!waiting) return;
    // The request goes first; a mount still waiting to load could otherwise arrive after the
    // creature got off.
    waiting->RemoveLoadRequest(LoadModuleFunctionType::loadMount);
    UnMountInternal(isRestoreWeanpon);
}

// On a train the train carries it; it remembers what it would ride.
void CreatureMounting::MountInternal(int id) {
    // Stored before the test, so the id is kept even if there is no actor yet.
    m_MountID = id;
    if (hasActor() && !isOnTrain()) actor()->Mount(id, true);
}
// The flag is ignored here; it matters just to classes that override this.
void CreatureMounting::UnMountInternal(bool) {
    m_MountID = 0;
    if (hasActor()) actor()->UnMount();
}

// A wish to show the mount counts only while the creature rides or boats: ShowMount(true) after
// the ride bit is cleared hides it.
void CreatureMounting::ShowMount(bool show) {
    if (Actor* mount = hasActor() ? actor()->mountActor() : nullptr) mount->SetVisible(show && IsRiding());
}
void CreatureMounting::OnMountCallback(AttachmentSlot& slot) {
    mountModule()->OnMountCallback(slot);
}
void CreatureMounting::OnUnMountCallback() {
    CreatureMoments::OnDismounted(self());
}
// The flag belongs to the rider's actor but changes only while a mount actor exists; calls before
// mounting or after leaving have no effect.
void CreatureMounting::CheckMountHpCtrRotation(bool isSet) {
    if (hasActor() && actor()->mountActor()) actor()->isCtrModelRootRotation = isSet;
}

// Mounts tilt with the slope, and their riders with them; people stand upright.
bool CreatureMounting::supportDetectGroundXZRotation() const {
    return CreatureCommands::supportDetectGroundXZRotation() && IsMounting();
}

// Its rider's followers wait, and nobody reads his name meanwhile.
void CreatureMounting::EnableTrain(bool train) {
    // isOnTrain() reads this condition, so from here on MountInternal remembers a mount without
    // handing it to the actor.
    SetAbnormalCondition(eAbnormalConditions::eOnTrain, train, false);
    EnableAllFollower(!train);
    SetHUDEnable(!train, HideEntityReasonFlag::Train);
    RefreshFlowObjects();
}

// ---- for scripts that load mounts themselves

bool CreatureMounting::OnMountActorLoadMount(int id, int loadedID) {
    return Raise(OnMountActorLoadMount_i, id, loadedID);
}
void CreatureMounting::MountActorLoadMainAsset(int id, bool unMountOldFirst) {
    if (hasActor()) actor()->MountActorLoadMainAsset(id, unMountOldFirst);
}
void CreatureMounting::MountActorLoadAttachment(int partID, int id) {
    if (hasActor()) actor()->MountActorLoadAttachment(eBodyParts(partID), id);
}
void CreatureMounting::PlayMountAnimation() {
    if (hasActor()) actor()->PlayMountAnimation();
}

// `place` is there because the lookup wants somewhere to put the node; only whether it was found
// is returned.
bool CreatureMounting::HasAttachmentPoint(const std::string& HPName, bool isMount) const {
    Transform* place = nullptr;
    return hasActor() && (isMount ? actor()->GetMountAttachmentPoint(HPName, place, false)
                                  : actor()->GetAttachmentPoint(HPName, place, false));
}

// Searches depth first and tests the start node itself before its children. A match deep below the
// first child therefore wins over the second child. An inactive child is skipped with all that
// hangs below it, but the start node is not asked whether it is active.
static Transform* FirstActive(Transform& node, const std::string& name) {
    const bool isBeginning = name.starts_with('^');
    // With "^HP_" the name must begin with "HP_", so "HP_Back" matches and "Back_HP_" does not.
    // Without the "^" the whole name must be equal.
    if (isBeginning ? node.name().starts_with(name.substr(1)) : node.name() == name) return &node;
    for (size_t i = 0; i < node.children().size(); ++i) {
        Transform& child = *node.children()[i];
        if (!child.sceneObject().activeSelf()) continue;
        if (Transform* found = FirstActive(child, name)) return found;
    }
    return nullptr;
}
bool CreatureMounting::FindTransform(const std::string& HPName, Transform*& found) {
    if (HPName.empty()) throw BadArgument("a node without a name was looked for");
    // `found` is written in either case, so it is null after a failed search.
    return (found = FirstActive(transform(), HPName)) != nullptr;
}

// ---- carrying others

bool CreatureMounting::Hook(int srcActionID, ICreature& dst, int, const std::string& HP) {
    return creatureHookerModule()->Hook(srcActionID, dst, HP);
}
bool CreatureMounting::Hook(int srcActionID, int dstID, int dstActionID, const std::string& HP) {
    ICreature* dst = nullptr;
    // The lookup must succeed before `dst` is dereferenced; an unknown id gives false.
    return sLookup().Get(dstID, dst) && Hook(srcActionID, *dst, dstActionID, HP);
}
bool CreatureMounting::UnHook(int srcActionID, int dstActionID, const std::string& HP) {
    // Looks for the module without creating one, as a creature that carries nobody has nothing to
    // let go. Note the different order of arguments.
    if (CreatureHookModule* hooks = FindModule<CreatureHookModule>()) hooks->UnHook(HP, srcActionID, dstActionID);
    return false;
}
void CreatureMounting::UnHookAll(int srcActionID, int dstActionID) {
    if (CreatureHookModule* hooks = FindModule<CreatureHookModule>()) hooks->UnHookAll(srcActionID, dstActionID);
}

// ---- what becomes of whom is carried

static constexpr int hookReason = 3;  // why it is off the ground; tweens and flights have their own

// Called on the creature that is carried; `owner` is the carrier. Whatever is set here has to be
// taken back in OnUnHook.
void CreatureMounting::OnHook(TransformHook& hook, ICreature& owner) {
    if (&owner == LocalPlayer::creature()) SetDontCullFlag(DontCullFlag::DontCullHook, true);
    SetOnGround(false, hookReason);
    hangsStraight_.Set(SupportChangeDirAnimation, false);
    HideOutfitWhileCarried(EntityDefines::entityCommonConfig().hookOutfitOption);
    SetAbnormalCondition(eAbnormalConditions::eBuffOnMountSeat, true);
    // The pointer is this life's alone.
    hook.isStillIt = [rider = creaturePtr()] { return rider->IsVaild(); };
    // The hook may outlive this life of the creature. After despawning the pointer yields null,
    // the cast gives null too, and the loss is not reported to whoever uses the pooled object
    // next.
    hook.onLostCallback = [rider = creaturePtr()](int id, TransformHook::LostTargetFlag why) {
        if (auto* lost = dynamic_cast<Creature*>(rider->rawObject())) lost->OnLostTransformHook(id, int(why));
    };
}

// Clears the culling flag whoever the carrier was. The ground is detected after the creature
// counts as standing on it again.
void CreatureMounting::OnUnHook(ICreature&) {
    SetDontCullFlag(DontCullFlag::DontCullHook, false);
    SetOnGround(true, hookReason);
    hangsStraight_.End();
    DetectGround();
    SetAbnormalCondition(eAbnormalConditions::eBuffOnMountSeat, false);
    HideOutfitWhileCarried({});
}

// Its carrier is out of sight: its buffs hang it there again as soon as he is back. Who has lost his place to another
// stays away.
void CreatureMounting::OnLostTransformHook(int id, int flag) {
    // Example: id 7 with another flag than Change tries the buffs again; id 7 with Change, or id
    // 0, does not.
    if (id != 0 && flag != int(TransformHook::LostTargetFlag::Change)) buffs().HangByBuffs(0);
    // Scripts hear of the loss in each case, after the buffs have had their turn.
    OnEntityEvent(eEntityEvent::eOnLostTransformHook, id, flag);
}

}  // namespace client
