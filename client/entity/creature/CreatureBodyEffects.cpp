// A creature's effects, its voice and the warning areas around it.
#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/effects/play/EffectAlarmRegion.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/EffectUtils.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/effects/sound/SoundManager.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/ExtendUtils.h"
#include "client/entity/looks/AttachNodeModule.h"
#include "client/entity/world/IEntityWorld.h"
#include "engine/math/Numbers.h"

namespace client {

// ---- effects

int CreatureBody::PlayEffect(const std::string& hangPoint, int effectID, bool attach) {
    // Without an actor the answer is -1, so the call is harmless before a model exists.
    return hasActor() ? actor()->PlayEffect(hangPoint, effectID, attach) : -1;
}

// LoadEffect fills `effectObject`, which is used only after it reports success. On false nothing
// is bound to the creature or handed to the world, so the caller must not rely on the pointer
// then. The effect takes the layer of the body's scene object.
bool CreatureBody::SpawnAndAttachEffect(int effectID, int lodLevel, const Vec3& position,
                                        const std::string& hardPointName, EffectObject*& effectObject) {
    Transform& body = bodyTransform();
    if (!EffectUtils::LoadEffect(body, effectObject, effectID, hardPointName, position, body.sceneObject().layer(),
                                 this, nullptr, lodLevel))
        return false;
    ExtendUtils::BindAddonData(*effectObject, *this);
    // A creature may have no world; the effect still plays then and the result stays true.
    if (IEntityWorld* world = entityWorld()) world->SaveEffectResoure(effectObject->Handle());
    return true;
}

void CreatureBody::AttachEffectPositionOnly(EffectObjectBase& effect, const std::string& hpName, const Vec3& offset) {
    EffectUtils::AttachEffectPositionOnly(effect, offset, hpName, transform(), this);
    // This sets the scale and doesn't multiply it: an effectScale of 1.5 gives (1.5, 1.5, 1.5)
    // whatever the effect had before. Zero or less leaves the effect's scale alone. It has to
    // follow the attaching, which might otherwise work on an already scaled effect.
    if (effectScale > 0) effect.SetLocalScale(Vec3::one * effectScale);
}
void CreatureBody::AttachEffectFollowParent(EffectObjectBase& effect, const std::string& ballisticsName,
                                            int ballisticsIndex) {
    EffectUtils::AttachEffectFollowParent(effect, ballisticsName, ballisticsIndex, transform(), creaturePtr());
    if (effectScale > 0) effect.SetLocalScale(Vec3::one * effectScale);
}

// Looks for the hard point in the attachments, but only once the main body's slot exists.
// HangOnModel depends on that: it uses the BODY slot without a test as soon as a place has been
// found. Null means no actor, no body slot or no such hard point.
Transform* CreatureBody::PlaceOnModel(const std::string& hpName) const {
    Transform* place = nullptr;
    if (hasActor() && actor()->GetAttachmentSlot(eBodyParts::BODY))
        actor()->ForeachAttachment([&](AttachmentSlot& slot) {
            // The walk isn't cut short, so this test makes the first slot with the hard point win
            // over later ones.
            if (!place) slot.GetHardPoint(hpName, place);
        });
    return place;
}

// Registers the effect with the main body, whichever part it is attached to, so that it ends together with the model.
bool CreatureBody::HangOnModel(EffectObjectBase& effect, const std::string& hpName) {
    Transform* place = PlaceOnModel(hpName);
    if (!place) return false;
    effect.transform().SetParent(place, Placement::Local);
    actor()->GetAttachmentSlot(eBodyParts::BODY)->AddRuntimeEffectHandle(effect.Handle());
    return true;
}

// The result tells whether the effect sits where it was asked to be, not whether it still exists.
// Without a name or an actor the root counts as the right place, hence true. If the hard point
// isn't found the result is false, and `failedAction` decides whether the effect is destroyed,
// stays at the root or goes above the head.
bool CreatureBody::AttachEffectToAttachment(EffectObjectBase& effect, const std::string& hpName,
                                            AttachToAttachmentFailedAction failedAction) {
    if (hpName.empty() || !hasActor()) return AttachEffectToRoot(effect), true;
    if (HangOnModel(effect, hpName)) return true;
    if (failedAction == AttachToAttachmentFailedAction::Destroy) return effect.DestroyEffect(), false;
    AttachEffectToRoot(effect);
    // Must come after AttachEffectToRoot, because the position is local to the parent set there.
    if (failedAction == AttachToAttachmentFailedAction::AttachToOverHead)
        effect.transform().SetLocalPosition(EntityDefines::GetOverHeadNodePos(self()));
    return false;
}
void CreatureBody::AttachEffectToAttachment(EffectObjectBase& effect, const std::string& hpName, const Vec3& offset,
                                            AttachToAttachmentFailedAction failedAction) {
    // The offset belongs to the requested place. After a failure it is dropped, which keeps the
    // position above the head and leaves a destroyed effect untouched.
    if (AttachEffectToAttachment(effect, hpName, failedAction)) effect.transform().SetLocalPosition(offset);
}
void CreatureBody::AttachEffectToRoot(EffectObjectBase& effect) {
    // Registered with the attach node and not with the BODY slot, since this path also serves
    // creatures without an actor.
    attachNode()->AddRuntimeEffectHandle(effect.Handle());
    effect.transform().SetParent(&transform(), Placement::Local);
}

// ---- voice

void CreatureBody::PlaySound(int id) {
    constexpr int priority = 999;
    // Has to run before m_SoundHandle is overwritten, or the old voice could no longer be stopped.
    // So a creature has one voice at a time.
    RemoveSound();
    if (SoundManager* sounds = SoundManager::Instance()) m_SoundHandle = sounds->PlayEffect(id, false, 0, priority);
}
void CreatureBody::RemoveSound() {
    SoundManager* sounds = SoundManager::Instance();
    if (sounds && m_SoundHandle > 0) sounds->StopEffect(m_SoundHandle);
}

// ---- warning areas

void CreatureBody::ShowAlarm(EffectObjectBase* area) {
    // Each caller runs HideAlarm first, so when no area could be created m_AlarmRegion is already
    // empty.
    if (!area) return;
    // The creature's rotation is taken once, when the area appears.
    area->transform().SetRotation(transform().rotation());
    m_AlarmRegion = area->ThisWeakPtr();
}
void CreatureBody::ShowAlarmFan(const Vec3& basePos, float radius, float angle) {
    HideAlarm();
    ShowAlarm(GameEffectMgr::CreateAlarmFan(basePos, radius, ToInt(angle), 1));
}
void CreatureBody::ShowAlarmRect(const Vec3& basePos, float width, float height) {
    HideAlarm();
    ShowAlarm(GameEffectMgr::CreateAlarmRect(basePos, width, height, 1));
}
void CreatureBody::ShowAlarmCircle(const Vec3& basePos, float radius, int color) {
    HideAlarm();
    ShowAlarm(GameEffectMgr::CreateAlarmCircle(basePos, radius, color));
}
void CreatureBody::HideAlarm() {
    // The member is emptied before the area is put to sleep, so a second call does nothing. The
    // area may have ended by itself in the meantime, hence the validity check.
    if (const std::shared_ptr<EffectPtr> area = std::exchange(m_AlarmRegion, nullptr); area && area->IsVaild())
        area->RequestSleep(true);
}

}  // namespace client
