// A sampler of a glTF animation, converted to linear interpolation from whichever kind it uses.
//
//     GltfMotion turn = GltfMotion::Read(file, sampler, 4);
#pragma once

#include "tools/packing/GltfFile.h"

namespace packing {

// The keys of an animated property: their times, and `width` values for each key.
struct GltfMotion {
    std::vector<float> times, values;

    static GltfMotion Read(const GltfFile& file, const boost::json::object& sampler, size_t width);
    void Add(float time, const float* from, size_t width) {
        times.push_back(time);
        values.insert(values.end(), from, from + width);
    }
    // Keeps a single key if the value never changes. Modelling programs write all keys of all bones.
    void ShortenIfStill();
};

}  // namespace packing
