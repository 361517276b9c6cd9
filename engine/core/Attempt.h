// Calls other code as a catch boundary: an error is logged with the place that is given, and the caller goes on.
//
//     for (Listener* each : listeners) Attempt("the end of the game", [&] { each->QuitApplication(); });
#pragma once

#include "engine/core/Log.h"

namespace engine {

// Returns whether the call ended without an error.
template <class Call>
bool Attempt(std::string_view where, Call&& call) {
    try {
        call();
        return true;
    } catch (const std::exception& e) {
        LogException(e, where);
        return false;
    }
}

}  // namespace engine
