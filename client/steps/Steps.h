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
};

void RegisterAnimatorSteps();
void RegisterCameraSteps();
void RegisterCameraShake();
void RegisterEffectSteps();
void RegisterEvalSteps();
void RegisterFlowSteps();
void RegisterLookSteps();
void RegisterMessageSteps();
void RegisterMoveSteps();
void RegisterSoundSteps();
void RegisterStageSteps();
void RegisterTreeSteps();
void RegisterTurnSteps();
void RegisterVisibilitySteps();
void RegisterWindowSteps();

}  // namespace client
