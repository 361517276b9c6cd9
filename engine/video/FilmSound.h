// A film's sound as one list of samples, whatever it changes to on its way. Only this folder includes it.
#pragma once

#include "engine/video/FilmSource.h"

namespace engine {

// Interleaved; empty when the film has none.
std::vector<float> ReadFilmSound(FilmSource& source, const std::atomic<bool>& stop);

}  // namespace engine
