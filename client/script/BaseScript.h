#pragma once

namespace client {

// Lua sources that run before the entry module. The first defines `print`, `StartCoroutine` and related functions, the
// second `UpdateBeat` and its variants.
extern const char* const baseScript;
extern const char* const beatScript;

}  // namespace client
