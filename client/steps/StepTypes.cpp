#include "client/steps/StepTypes.h"

#include "client/steps/DOCreatureFlow.h"
#include "client/steps/Steps.h"

namespace client {

void RegisterStepTypes() {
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
    Register<DOCreatureFlow>("DOCreatureFlow");
}

}  // namespace client
