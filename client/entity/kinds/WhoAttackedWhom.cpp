// Which player attacks the local one, and who was attacked by that one in turn, until the quarrel is over.
#include "client/entity/creature/TellGlobally.h"
#include "client/entity/kinds/Avatar.h"

namespace client {

void Avatar::SetAttackeder(Creature* creature) {
    AttackMainPlayer = true;
    mBeAttackeder = dynamic_cast<Avatar*>(creature);
}

void Avatar::SetAggressor(Avatar& aggressor) {
    if (mAggressor) return;
    mAggressor = &aggressor;
    aggressor.SetAttackeder(this);
    TellGlobally(GlobalEventType::MAIN_PLAYER_ATTACKED, {aggressor.stringHandle()});
}

// Each link is cut before it is followed, so circles end.
void Avatar::RelieveAttack() {
    for (Avatar* each = this; each; each = std::exchange(each->mBeAttackeder, nullptr).get()) {
        each->AttackMainPlayer = false;
        const Ref<Avatar> next = each;
        if (Avatar* aggressor = std::exchange(each->mAggressor, nullptr).get()) {
            aggressor->RelieveAttack();
            TellGlobally(GlobalEventType::ATTACK_RELATION_RELIEVE);
        }
        if (!next) return;
    }
}

}  // namespace client
