// One sampler of a glTF animation as straight lines between its keys, whatever way of going from key to key it names.
//
//     GltfMotion turn = GltfMotion::Read(file, sampler, 4);
#pragma once

#include "tools/packing/GltfFile.h"

namespace packing {

// Times, and `width` numbers for each.
struct GltfMotion {
    std::vector<float> times, values;

    static GltfMotion Read(const GltfFile& file, const boost::json::object& sampler, size_t width);
    void Add(float time, const float* from, size_t width) {
        times.push_back(time);
        values.insert(values.end(), from, from + width);
    }
};

}  // namespace packing
