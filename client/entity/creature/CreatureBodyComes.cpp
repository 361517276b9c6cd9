// Called when a creature's model has been replaced: moves the overhead display, the effects and the mount's seat to the
// new model, which continues the old one's animation.
#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/AttachNodeModule.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/stateeffects/StateEffectManager.h"

namespace client {

void CreatureBody::OnBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton) {
    if (changeSkeleton) {
        stateEffect()->StopEffectWhenChangeSkeleton();
        if (MountModule* mount = FindModule<MountModule>()) mount->ClearMountSeat();
        const IAttachment* row = slot.currentAttachmentConfig();
        const SharedList<float> sign = row ? row->GetBillboardPosition() : SharedList<float>();
        attachNode()->OnSkeletonChanged();
        if (sign.size() >= 3) attachNode()->SetStandIdleBillBoardOffset(sign[0], sign[1], sign[2]);
        stateEffect()->OnSkeletonChanged();
    }
    if (m_IsStealth) FlushStealthState();
    if (StateEffectManager* effects = FindModule<StateEffectManager>()) effects->OnModelChanged();
    OnAfterBodyPartChanged(slot, changeSkeleton);
}

void CreatureBody::OnAfterBodyPartChanged(AttachmentSlot&, bool changeSkeleton) {
    if (changeSkeleton) {
        if (resetAnimationIDWhenChangeBody) self().ResetAnimationID();
        if (!m_IsStealth) stateEffect()->EnableGridFadeIn(EntityDefines::s_CullInTime, true);
    }
    Raise(OnBodyLoadDone_i);
}

}  // namespace client
