/*
 * Loads arbitrary bytes as an external behaviour tree, then alternates frames with an event that
 * carries arguments. The world lives on between inputs, so each input has to remove the object
 * that it created.
 */
#include "engine/behaviour/BehaviourTree.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/files/Bytes.h"

// Any behaviour tree must either be rejected, or load and run.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace engine;
    static World& world = []() -> World& {
        static World made;
        AddBehaviourKinds();
        return made;
    }();
    Log::filter = LogType::Exception;
    SceneObject& wolf = SceneObject::Create("wolf");
    try {
        BehaviourTree& tree = wolf.AddComponent<BehaviourTree>();
        tree.SetExternalBehaviour(MakeAsset<ExternalBehaviour>("fuzz", std::string(AsText({data, size}))));
        tree.EnableBehaviour();
        for (float step : {0.0f, 0.1f, 3.0f}) {
            world.Frame(step);
            tree.SendEvent("prey", 7, "deer");
        }
    } catch (const Failure&) {
    }
    // Stands after the catch, so that a rejected tree is removed as well.
    DestroyImmediate(wolf);
    world.Frame(0);
    return 0;
}
