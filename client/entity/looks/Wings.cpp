// When people wear their wings: not in the water, nor while they are turned into something stronger; and some come and
// go.
#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/actor/slots/WingFaderAnimation.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/models/ActorModelModel.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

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
