#pragma once

namespace client {

// What scripts find before the entry module runs: `print`, `StartCoroutine` and its kin; `UpdateBeat` and its kin.
extern const char* const baseScript;
extern const char* const beatScript;

}  // namespace client
