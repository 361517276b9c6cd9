// The village's sounds, computed: each a round that joins its own beginning.
#include <random>

#include "engine/files/BinaryWriter.h"
#include "engine/math/Scalar.h"
#include "sample/models/Models.h"

namespace sample {

using namespace engine;
namespace {

constexpr int frequency = 16000;

Bytes Wave(const std::vector<float>& samples) {
    BinaryWriter out;
    const auto size = uint32_t(samples.size() * 2);
    auto mark = [&](std::string_view name) {
        out.WriteBytes({reinterpret_cast<const uint8_t*>(name.data()), name.size()});
    };
    mark("RIFF"), out.Write<uint32_t>(36 + size), mark("WAVEfmt "), out.Write<uint32_t>(16);
    out.Write<uint16_t>(1), out.Write<uint16_t>(1);  // plain samples, one channel
    out.Write<uint32_t>(frequency), out.Write<uint32_t>(frequency * 2), out.Write<uint16_t>(2), out.Write<uint16_t>(16);
    mark("data"), out.Write<uint32_t>(size);
    for (float sample : samples) out.Write<int16_t>(int16_t(std::clamp(sample, -1.0f, 1.0f) * 32767));
    return out.Take();
}

// Short whistles that glide, three to a call, with long rests.
std::vector<float> Birds() {
    std::vector<float> samples(frequency * 9);
    std::minstd_rand random(7);
    auto any = [&](float low, float high) { return low + (high - low) * float(random() % 1000) / 1000; };
    for (float at = 0.3f; at < 8; at += any(0.9f, 2.2f)) {
        const float pitch = any(2300, 3900), loud = any(0.12f, 0.3f);
        for (int whistle = 0, count = 2 + int(random() % 3); whistle < count; ++whistle) {
            const float length = any(0.07f, 0.13f), glide = any(-900, 1100);
            float phase = 0;
            auto first = size_t((at + 0.15f * float(whistle)) * frequency);
            for (size_t i = 0; i < size_t(length * frequency) && first + i < samples.size(); ++i) {
                const float share = float(i) / (length * frequency);
                phase += 2 * kPi * (pitch + glide * share) / frequency;
                samples[first + i] += loud * std::sin(phase) * std::sin(kPi * share);
            }
        }
    }
    return samples;
}

// Drops that fall into deep water, each with its ring.
std::vector<float> Well() {
    std::vector<float> samples(frequency * 5);
    std::minstd_rand random(3);
    for (int drop = 0; drop < 9; ++drop) {
        const size_t first = random() % samples.size();
        const float pitch = 500 + float(random() % 900), loud = 0.1f + float(random() % 100) / 500;
        float phase = 0;
        for (size_t i = 0; i < frequency / 3; ++i) {
            const float time = float(i) / frequency;
            phase += 2 * kPi * pitch * (1 + 2 * time) / frequency;
            samples[(first + i) % samples.size()] +=
                loud * std::sin(phase) * std::exp(-18 * time) * std::min(1.0f, time * 400);
        }
    }
    return samples;
}

}  // namespace

std::vector<std::pair<std::string, Bytes>> VillageSounds() {
    return {{"Birds", Wave(Birds())}, {"Well", Wave(Well())}};
}

}  // namespace sample
