/*
 * Takes arbitrary bytes through the two steps of the "clip" asset kind, `prepare` and then `make`
 * on the same file, and asks the clip for its rhythms.
 */
#include "engine/animation/AnimationTypes.h"
#include "engine/animation/ClipFile.h"
#include "engine/content/AssetKinds.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace engine;
    static World world;
    static const AssetKind& kind = [] {
        RegisterAnimationTypes();
        Log::filter = LogType::Exception;
        // `std::ref` keeps the lambda from returning a copy of the registered kind.
        return std::ref(*AssetKinds::Find("clip"));
    }();
    AssetFile file{.name = "fuzz", .kind = "clip", .bytes = Bytes(data, data + size)};
    try {
        kind.prepare(file);
        const Strong<Asset> clip = kind.make(file);
        dynamic_cast<AnimationClip&>(*clip).rhythms();
    } catch (const Failure&) {
    }
    return 0;
}
