// The village's sounds, computed: each a round that joins its own beginning.
#include "engine/audio/AudioClip.h"
#include "engine/math/Random.h"
#include "sample/models/Models.h"

namespace sample {

using namespace engine;
namespace {

constexpr int frequency = 16000;

// Short whistles that glide, three to a call, with long rests.
std::vector<float> Birds() {
    std::vector<float> samples(frequency * 9);
    Random random(7);
    auto any = [&](float low, float high) { return random.Range(low, high); };
    for (float at = 0.3f; at < 8; at += any(0.9f, 2.2f)) {
        const float pitch = any(2300, 3900), loud = any(0.12f, 0.3f);
        for (int whistle = 0, count = 2 + random.Range(0, 3); whistle < count; ++whistle) {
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
    Random random(3);
    for (int drop = 0; drop < 9; ++drop) {
        const auto first = size_t(random.Range(0, int(samples.size())));
        const float pitch = random.Range(500.0f, 1400.0f), loud = random.Range(0.1f, 0.3f);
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

// Three small bells, one after the other.
std::vector<float> Chime() {
    std::vector<float> samples(frequency);
    for (int bell = 0; bell < 3; ++bell)
        for (size_t i = size_t(bell) * frequency / 12; i < samples.size(); ++i) {
            const float time = float(i) / frequency - float(bell) / 12, pitch = 880 * std::pow(1.26f, float(bell));
            samples[i] += 0.16f * std::sin(2 * kPi * pitch * time) * std::exp(-7 * time) * std::min(1.0f, time * 300);
        }
    return samples;
}

// Stone on stone, deep in the ground: the golem's voice.
std::vector<float> Rumble() {
    std::vector<float> samples(frequency * 3);
    Random random(11);
    float rough = 0, phase = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const float time = float(i) / frequency, swell = std::sin(kPi * time / 3);
        rough += 0.04f * (random.Range(-1.0f, 1.0f) - rough);
        phase += 2 * kPi * (46 + 9 * std::sin(7 * time)) / frequency;
        samples[i] = swell * swell * (0.35f * std::sin(phase) * (1 + 0.5f * std::sin(phase * 2.02f)) + 1.6f * rough);
    }
    return samples;
}

// A foot that comes down: a short rustle, and a knock below it where the ground is hard.
std::vector<float> Step(float rustle, float knock, float pitch) {
    std::vector<float> samples(frequency / 5);
    Random random(17);
    float rough = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const float time = float(i) / frequency, soft = std::min(1.0f, time * 200);
        rough += 0.35f * (random.Range(-1.0f, 1.0f) - rough);
        samples[i] = soft * (rustle * rough * std::exp(-22 * time) +
                             knock * std::sin(2 * kPi * pitch * time) * std::exp(-45 * time));
    }
    return samples;
}

}  // namespace

std::vector<std::pair<std::string, Bytes>> VillageSounds() {
    return {{"StepInGrass", AudioClip::Encode(Step(0.3f, 0, 0), 1, frequency)},
            {"StepOnPath", AudioClip::Encode(Step(0.22f, 0.2f, 90), 1, frequency)},
            {"StepOnWood", AudioClip::Encode(Step(0.06f, 0.4f, 170), 1, frequency)},
            {"Rumble", AudioClip::Encode(Rumble(), 1, frequency)},
            {"Chime", AudioClip::Encode(Chime(), 1, frequency)},
            {"Birds", AudioClip::Encode(Birds(), 1, frequency)},
            {"Well", AudioClip::Encode(Well(), 1, frequency)}};
}

}  // namespace sample
