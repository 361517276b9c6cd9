// The nodes that do something, by family. Graph files name them by their kind, so that nobody needs their classes.
#pragma once

#include "client/Common.h"

namespace client {

// What graphs ask of rooms above them. None does nothing.
struct ActionCallbacks {
    // Scripts hear of it; false refuses.
    static inline std::function<bool(int eventType, int data, int lookupID, int64_t handle)> entityBehaviorEvent;
    // The first two name a script table and its function.
    static inline std::function<void(bool sendSelf, const std::vector<std::string>& arguments)> invokeLuaMethod;
    static inline std::function<void(bool enable)> enablePlayerInput;
};

void RegisterAnimatorLeaves();
void RegisterCameraLeaves();
void RegisterCameraShake();
void RegisterEffectLeaves();
void RegisterEvalLeaves();
void RegisterFlowLeaves();
void RegisterLookLeaves();
void RegisterMessageLeaves();
void RegisterMoveLeaves();
void RegisterSoundLeaves();
void RegisterStageLeaves();
void RegisterTreeLeaves();
void RegisterTurnLeaves();
void RegisterVisibilityLeaves();
void RegisterWindowLeaves();

}  // namespace client
