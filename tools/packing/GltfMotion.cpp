#include "tools/packing/GltfMotion.h"

#include "engine/math/Numbers.h"
#include "tools/packing/GltfSpace.h"

namespace packing {

using namespace engine;

// Converts step interpolation to linear interpolation: repeats each value just before the next key.
static GltfMotion Stepped(const GltfMotion& steps, size_t width) {
    GltfMotion motion;
    for (size_t key = 0; key < steps.times.size(); ++key) {
        if (key) motion.Add(std::nextafter(steps.times[key], -1.0f), &steps.values[(key - 1) * width], width);
        motion.Add(steps.times[key], &steps.values[key * width], width);
    }
    return motion;
}

// Converts a cubic spline to linear interpolation, with 30 keys per second.
static GltfMotion Straightened(const GltfMotion& curve, size_t width) {
    GltfMotion motion;
    for (size_t key = 0; key < curve.times.size(); ++key) {
        size_t next = std::min(key + 1, curve.times.size() - 1);
        float span = curve.times[next] - curve.times[key];
        int pieces = std::clamp(int(std::ceil(std::clamp(span, 0.0f, 100.0f) * 30)), 1, 3000);
        for (int piece = 0; piece < (next == key ? 1 : pieces); ++piece) {
            float s = float(piece) / float(pieces), s2 = s * s, s3 = s2 * s;
            std::array<float, 4> value{};
            for (size_t n = 0; n < width; ++n) {
                auto at = [&](size_t k, size_t part) { return curve.values[(k * 3 + part) * width + n]; };
                value[n] = (2 * s3 - 3 * s2 + 1) * at(key, 1) + span * (s3 - 2 * s2 + s) * at(key, 2) +
                           (3 * s2 - 2 * s3) * at(next, 1) + span * (s3 - s2) * at(next, 0);
            }
            motion.Add(curve.times[key] + span * s, value.data(), width);
        }
    }
    return motion;
}

// Adds keys between rotations that are far apart. glTF turns things evenly from key to key, but the client blends two keys
// in a straight line, which is only even over small angles.
static GltfMotion Turning(const GltfMotion& turn) {
    constexpr float small = 35;  // degrees
    const std::vector<Quat> keys = Group<Quat>(turn.values);
    GltfMotion motion;
    for (size_t key = 0; key < keys.size(); ++key) {
        motion.Add(turn.times[key], &turn.values[key * 4], 4);
        const size_t next = std::min(key + 1, keys.size() - 1);
        const int pieces = 1 + ToInt(Angle(keys[key], keys[next]) / small);
        for (int piece = 1; piece < pieces; ++piece) {
            const float share = float(piece) / float(pieces);
            const Quat between = Slerp(keys[key], keys[next], share);
            motion.Add(Lerp(turn.times[key], turn.times[next], share), &between.x, 4);
        }
    }
    return motion;
}

GltfMotion GltfMotion::Read(const GltfFile& file, const boost::json::object& sampler, size_t width) {
    GltfMotion motion{file.Floats(IntOf(sampler, "input"), 1), file.Floats(IntOf(sampler, "output"), width)};
    std::string way = TextOf(sampler, "interpolation");
    size_t perKey = way == "CUBICSPLINE" ? 3 : 1;  // an incoming tangent, the value and an outgoing tangent
    if (motion.values.size() != motion.times.size() * width * perKey)
        file.Fail("an animation has different numbers of times and values");
    if (!std::ranges::all_of(motion.times, [](float time) { return std::isfinite(time); }) ||
        !std::ranges::is_sorted(motion.times))
        file.Fail("the times of an animation are out of order");
    if (perKey == 3) return Straightened(motion, width);
    return way == "STEP" ? Stepped(motion, width) : width == 4 ? Turning(motion) : motion;
}

void GltfMotion::ShortenIfStill() {
    if (times.size() < 2) return;
    const size_t width = values.size() / times.size();
    for (size_t i = width; i < values.size(); ++i)
        if (std::fabs(values[i] - values[i % width]) > 1e-6f) return;
    times.resize(1);
    values.resize(width);
}

}  // namespace packing
