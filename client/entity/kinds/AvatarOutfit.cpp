// The outfit of people: loading parts, hiding parts, and wings.
#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/actor/slots/WingFaderAnimation.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/models/ActorModelModel.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

// ---- loading parts

void Avatar::ChangeAvatar(int modelId, int weaponId, const std::vector<int>& bodyParts, int haloId, int runeId,
                          bool hideWing, bool enableWingAnimation, bool hideFlow, float) {
    RefreshAllBodyParts(modelId, weaponId, bodyParts);
    HideBodyPart(hideWing, eBodyParts::HP_WING);
    SetWingAnimationEnable(enableWingAnimation);
    ChangeLook(eOutfitParts::HALO, haloId);
    ChangeLook(eOutfitParts::RUNE, runeId);
    SetFlowEnabled(!hideFlow);
    ChangeFlagByState(GetAttrInt(creature_def::P_STATE));
}
void Avatar::ChangeAwakeAvatar(int modelId, int weaponId, const std::vector<int>& bodyParts, bool) {
    RefreshAllBodyParts(modelId, weaponId, bodyParts);
}

bool Avatar::IsBodyLoaded() const {
    return hasActor() && actor()->IsBodyReady();
}
bool Avatar::IsAllLoadFinish() const {
    return IsBodyLoaded() && actor()->CheckAllAttachmentsIsLoadFinish();
}

void Avatar::OnAfterBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton) {
    LivingCreature::OnAfterBodyPartChanged(slot, changeSkeleton);
    if (changeSkeleton && hasActor()) RefreshFlowObjects();
}

// ---- parts hidden by the player's settings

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

// ---- wings

// Returns the id of the wings to show; 0 while swimming and in awakened form.
int Avatar::GetWingID() const {
    return isAwakeState() || isSwinScene() ? 0 : GetAttrInt(actor_def::P_WING);
}

void Avatar::SetWingAnimationEnable(bool value) {
    const AttachmentSlot* wing = hasActor() ? actor()->GetAttachmentSlot(eBodyParts::HP_WING) : nullptr;
    AttachmentBehavior* model = wing && wing->isRenderBodyReady() ? wing->attachmentBehavior() : nullptr;
    if (model) model->SetAttachmentBehaviorModifierEnable(value);
}

// Lets the wings fade in and out periodically, if their row says so.
static void LetWingsFade(Avatar& avatar, const AttachmentSlot& wings, AttachmentBehavior& model) {
    const wingshowconfig* row = ActorModelModel::GetWingShowConfig(wings.GetConfigID());
    if (!row || !row->isNeedFade || row->ShowTime.size() < 4) return;
    auto* fader = dynamic_cast<WingFaderAnimation*>(
        model.GetAttachmentBehaviorModifier(AttachmentBehaviorRuntimeComponentType::WingFader));
    if (!fader) return;
    auto seconds = [&](size_t i) { return float(row->ShowTime[i]) * EntityDefines::MSEC_TO_SEC; };
    fader->Initialize(
        {.appear = seconds(0), .show = seconds(1), .disappear = seconds(2), .hide = seconds(3)},
        [wearer = Ref<Avatar>(&avatar)] { return wearer && wearer->visiblityModule()->IsModelVisible(); });
    fader->Play(true);
}

void Avatar::OnAttachmentChanged(AttachmentSlot& slot, bool changeSkeleton) {
    LivingCreature::OnAttachmentChanged(slot, changeSkeleton);
    AttachmentBehavior* model = slot.isRenderBodyReady() ? slot.attachmentBehavior() : nullptr;
    if (model && slot.bodyPartID == eBodyParts::HP_WING) LetWingsFade(*this, slot, *model);
}

}  // namespace client
