// Lets a creature's model appear or disappear: it fades, and can walk in or out at the same time.
#pragma once

#include "client/actor/animation/AppearAnimationBase.h"
#include "client/entity/modules/IEntityModule.h"

namespace client {

class AppearModule : public IEntityModule {
public:
    explicit AppearModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::AppearModule; }

    // Plays the animation and then calls the callback. If the creature has no model, does nothing and never calls it.
    void PlayAppearAnimation(AppearAnimationBase::How how, std::function<void()> finishCallBack);

private:
    Creature& m_Creature;
};

}  // namespace client
