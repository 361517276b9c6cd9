#include "client/entity/looks/AppearModule.h"

#include "client/actor/model/Actor.h"
#include "client/entity/creature/Creature.h"

namespace client {

void AppearModule::PlayAppearAnimation(AppearAnimationBase::How how, std::function<void()> finishCallBack) {
    Actor* actor = m_Creature.actor();
    AppearAnimationBase* appear = actor ? actor->GetAppearComponent<AppearAnimationBase>() : nullptr;
    if (!appear) return;
    how.moveParent = m_Creature.transform().parent();
    appear->PlayAnimation(how, *actor, std::move(finishCallBack));
}

}  // namespace client
