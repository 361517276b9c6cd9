#pragma once

namespace client {

// What scripts find before the entry module runs: `UpdateBeat`, `StartCoroutine`, `print` and their kin.
extern const char* const baseScript;

}  // namespace client
