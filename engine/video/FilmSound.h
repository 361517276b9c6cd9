// Decodes the whole sound track of a video into samples of one format, even if the format changes within the track.
// Only this folder includes this header.
#pragma once

#include "engine/video/FilmSource.h"

namespace engine {

// Returns interleaved samples, or an empty list if the video has no sound. Gives up early when `stop` is set.
std::vector<float> ReadFilmSound(FilmSource& source, const std::atomic<bool>& stop);

}  // namespace engine
