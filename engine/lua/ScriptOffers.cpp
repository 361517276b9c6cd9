/*
 * Keeps the functions to call when scripts start in one list, created at its first use, in order
 * of addition.
 */
#include "engine/lua/ScriptOffers.h"

#include "engine/core/Lists.h"

namespace engine {

static std::vector<ScriptOffer>& offers() {
    static std::vector<ScriptOffer> offers;
    return offers;
}

void OfferToScripts(ScriptOffer bind) {
    if (!Contains(offers(), bind)) offers().push_back(bind);
}

const std::vector<ScriptOffer>& ScriptOffers() {
    return offers();
}

}  // namespace engine
