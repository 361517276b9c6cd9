// Where effects and the rest of the client meet. Neither is ever none.
//
//     int spark = EffectSystemLocator::effectManager->PlayEffect(12, hand, 1, 0);
#pragma once

#include "client/effects/play/IEffectManager.h"
#include "client/effects/play/IEffectWorld.h"

namespace client {

struct EffectSystemLocator {
    static inline std::shared_ptr<IEffectManager> effectManager = std::make_shared<IEffectManager>();
    static inline std::shared_ptr<IEffectWorld> world = std::make_shared<IEffectWorld>();
};

}  // namespace client
