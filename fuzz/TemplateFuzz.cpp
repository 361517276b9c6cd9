/*
 * Builds a template from arbitrary bytes, creates and destroys its object, then runs one frame of
 * a world shared by all inputs, even after a failure.
 */
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/files/Bytes.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace engine;
    static World world;
    Log::filter = LogType::Exception;
    try {
        auto made = Template::FromJson(AsText({data, size}));
        Destroy(Instantiate(*made));
    } catch (const Failure&) {
    }
    world.Frame(0.01f);
    return 0;
}
