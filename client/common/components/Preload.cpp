/*
 * Walks the list in a sequence that waits a frame before each entry, so a null entry also costs a
 * frame.
 */
#include "client/common/components/Preload.h"

#include "engine/core/Instantiate.h"

namespace client {

void Preload::Start() {
    StartSequence(MakeAll());
}

Sequence Preload::MakeAll() {
    for (size_t i = 0; i < prefabs.size(); ++i) {
        co_await NextFrame();
        if (prefabs[i]) Instantiate(*prefabs[i], {.parent = &transform()}).SetName(prefabs[i]->name());
    }
}

}  // namespace client
