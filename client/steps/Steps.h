// Registration functions of the steps, by family. The classes themselves are private to their files, because graph
// files refer to them by type.
#pragma once

#include "client/Common.h"

namespace client {

// Callbacks provided by higher modules. They may be null.
struct ActionCallbacks {
    // Notifies the scripts of an event that a graph sends. If they return false, the step fails, unless it ignores the
    // result.
    static inline std::function<bool(int eventType, int data, int lookupID, int64_t handle)> entityBehaviorEvent;
    // The first two arguments are the names of a script table and its function.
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
