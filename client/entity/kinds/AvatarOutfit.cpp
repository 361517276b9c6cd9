#include "client/actor/slots/AttachmentSlot.h"
#include "client/actor/slots/WingFaderAnimation.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/models/ActorModelModel.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

// ---- what its wearer hides
void Avatar::SetFacadeVisible(int newMask, int oldMask) {
    for (int part = 0; part <= int(eBodyParts::UNKNOWN); ++part) {
        const int bit = ShiftLeft(1, part);
        if (((newMask ^ oldMask) & bit) == 0) continue;
        const bool hide = newMask & bit;
        HideBodyPart(hide, eBodyParts(part));
        if (eBodyParts(part) == eBodyParts::HP_WING) SetWingAnimationEnable(!hide);
    }
}

bool Avatar::IsBodyPartVisible_Internal(eBodyParts part) const {
    return (GetAttrInt(actor_def::P_SHOW_INFO) & ShiftLeft(1, int(part))) == 0;
}

bool Avatar::IsBodyPartVisible(const AttachmentSlot& slot) const {
    return LivingCreature::IsBodyPartVisible(slot) && IsBodyPartVisible_Internal(slot.bodyPartID);
}

// None in the hand while he rides.
void Avatar::MountInternal(int id) {
    HideWeapon(true);
    LivingCreature::MountInternal(id);
}

void Avatar::UnMountInternal(bool isRestoreWeanpon) {
    LivingCreature::UnMountInternal(isRestoreWeanpon);
    if (isRestoreWeanpon && !isAwakeState() && !isSwinScene()) HideWeapon(false);
}

// When people wear their wings: not in the water, nor while they are turned into something stronger; and some come and
// go.

int Avatar::GetWingID() const {
    return isAwakeState() || isSwinScene() ? 0 : GetAttrInt(actor_def::P_WING);
}

void Avatar::SetWingAnimationEnable(bool value) {
    const AttachmentSlot* wing = hasActor() ? actor()->GetAttachmentSlot(eBodyParts::HP_WING) : nullptr;
    AttachmentBehavior* model = wing && wing->isRenderBodyReady() ? wing->attachmentBehavior() : nullptr;
    if (model) model->SetAttachmentBehaviorModifierEnable(value);
}

// Some wings come and go.
void Avatar::OnAttachmentChanged(AttachmentSlot& slot, bool changeSkeleton) {
    LivingCreature::OnAttachmentChanged(slot, changeSkeleton);
    AttachmentBehavior* model = slot.isRenderBodyReady() ? slot.attachmentBehavior() : nullptr;
    if (!model || slot.bodyPartID != eBodyParts::HP_WING) return;
    const wingshowconfig* row = ActorModelModel::GetWingShowConfig(slot.GetConfigID());
    if (!row || !row->isNeedFade || row->ShowTime.size() < 4) return;
    auto* fader = dynamic_cast<WingFaderAnimation*>(
        model->GetAttachmentBehaviorModifier(AttachmentBehaviorRuntimeComponentType::WingFader));
    if (!fader) return;
    auto seconds = [&](size_t i) { return float(row->ShowTime[i]) * EntityDefines::MSEC_TO_SEC; };
    fader->Initialize({.appear = seconds(0), .show = seconds(1), .disappear = seconds(2), .hide = seconds(3)},
                      [wearer = Ref<Avatar>(this)] { return wearer && wearer->visiblityModule()->IsModelVisible(); });
    fader->Play(true);
}

}  // namespace client
