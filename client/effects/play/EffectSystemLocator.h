// Holds the effect manager and the functions of the game that effects use. Neither pointer is ever null.
#pragma once

#include "client/effects/play/IEffectManager.h"
#include "client/effects/play/IEffectWorld.h"
#include "engine/core/Signal.h"

namespace client {

struct EffectSystemLocator {
    static inline std::shared_ptr<IEffectManager> effectManager = std::make_shared<IEffectManager>();
    static inline std::shared_ptr<IEffectWorld> world = std::make_shared<IEffectWorld>();

    // The quality tier's level for effects, from 0 (lowest) to 3 (best). Effects without a creature are played at it.
    static int globalEffectLOD() { return m_EffectLOD; }
    static int maxGlobalEffectLOD() { return m_MaxEffectLOD; }
    static inline Signal<void(int lodIndex, int maxIndex)> onEffectLODChanged;
    static void OnEffectLODChanged(int lodIndex, int maxIndex);
    static inline int defaultEffectLODLevel = 0;  // unused
    static constexpr int MaxAttachedEffectLifeCheck = 32;

    // Builds the userID under which an effect can be found again, such as "1234_abc_0".
    static std::string GenerateUserID(const IObjectLookupItem& item, const std::string& guid, int index);

    // Hashes of the animator parameters that EffectObjectBase::SetAnimatorState sets; 0: no such parameter.
    static inline int animationStateHash = 0, animationStateTriggerHash = 0;

private:
    static inline int m_EffectLOD = 0, m_MaxEffectLOD = 1;
};

}  // namespace client
