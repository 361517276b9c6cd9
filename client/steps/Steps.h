// Registration functions of the steps, by family. The step classes are private to their .cpp files, since graph files
// refer to steps by `ActionType`, not by class.
#pragma once

#include "client/Common.h"

namespace client {

// Callbacks provided by higher modules. They may be null.
struct ActionCallbacks {
    // Notifies the scripts of an event that a graph sends. If they return false, the step fails, unless it ignores the
    // result.
    static inline std::function<bool(int eventType, int data, int lookupID, int64_t handle)> entityBehaviorEvent;
    // Calls a script function. `arguments` begins with the name of the function's table and the name of the function.
    // If `sendSelf` is true, the table itself is passed to the function, too.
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
