// Lets a creature's model come or go: it fades, and walks in or out meanwhile.
#pragma once

#include "client/actor/animation/AppearAnimationBase.h"
#include "client/entity/modules/IEntityModule.h"

namespace client {

class AppearModule : public IEntityModule {
public:
    explicit AppearModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::AppearModule; }

    // Nothing, and no word at the end, without a body.
    void PlayAppearAnimation(AppearAnimationBase::How how, std::function<void()> finishCallBack);

private:
    Creature& m_Creature;
};

}  // namespace client
