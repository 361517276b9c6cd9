#include "client/steps/StepTypes.h"

#include "client/steps/DOCreatureFlow.h"
#include "client/steps/Steps.h"

namespace client {

void RegisterSteps() {
    RegisterAnimatorSteps();
    RegisterCameraSteps();
    RegisterCameraShake();
    RegisterEffectSteps();
    RegisterEvalSteps();
    RegisterFlowSteps();
    RegisterLookSteps();
    RegisterMessageSteps();
    RegisterMoveSteps();
    RegisterSoundSteps();
    RegisterTreeSteps();
    RegisterStageSteps();
    RegisterTurnSteps();
    RegisterVisibilitySteps();
    RegisterWindowSteps();
}

void RegisterStepTypes() {
    RegisterSteps();
    Register<DOCreatureFlow>("DOCreatureFlow");
}

}  // namespace client
