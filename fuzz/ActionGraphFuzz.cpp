/*
 * Runs arbitrary bytes as an action graph for three frames. The world and the registered types are
 * made by the first input and shared by all later ones, while each input gets a runner of its own.
 */
#include "client/action/ActionGroupPool.h"
#include "client/action/ActionRunner.h"
#include "client/action/Composites.h"
#include "client/steps/StepTypes.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"

// Any graph file must either be rejected, or run and release all its resources.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace client;
    static World& world = []() -> World& {
        static World made;
        RegisterComposites();
        RegisterStepTypes();
        return made;
    }();
    Log::enabled = false;
    ActionRunnerPtr runner = ActionRunner::Alloc();
    try {
        ActionGroupPool::Instance().SetActionDataSource(ActionDataSource::Read({data, size}, "fuzz"));
        runner->SetRootAction("fuzz");
        runner->Enable();
        // Covers a frame in which no time passes, a short one and a very long one.
        for (float step : {0.0f, 0.1f, 100.0f}) {
            world.Frame(step);
            runner->OnUpdate();
        }
    } catch (const Failure&) {
    }
    return 0;
}
