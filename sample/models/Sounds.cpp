// Synthesises all sounds: music, steps, hits and the valley's ambience. Most are loops without an audible seam.
#include "engine/audio/AudioClip.h"
#include "engine/math/Random.h"
#include "sample/models/Models.h"

namespace sample {

using namespace engine;
namespace {

constexpr int frequency = 16000;

// Bird calls of three short, gliding whistles each, with long pauses.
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

// Drops that fall into deep water, each with a rising tone.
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

// Stones that grind deep in the ground: the golem's voice.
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

// A footstep: a short rustle, and a knock below it on hard ground.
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

// Adds a plucked string that starts at `at` seconds. Whatever is left of it at the end of the loop continues at its
// beginning.
void Pluck(std::vector<float>& round, float at, float pitch, float loud, float fade) {
    const auto first = size_t(at * frequency);
    for (size_t i = 0; i < size_t(5 / fade * frequency); ++i) {
        const float time = float(i) / frequency, phase = 2 * kPi * pitch * time;
        round[(first + i) % round.size()] +=
            loud * std::exp(-fade * time) * std::min(1.0f, time * 250) *
            (std::sin(phase) + 0.35f * std::sin(2 * phase) + 0.12f * std::sin(3 * phase));
    }
}

// Notes of a five-tone scale, one for each beat, above bass notes of four beats each. A dot is a rest.
struct Tune {
    std::array<int, 5> scale;  // semitones above the root
    float root, beat;
    std::string_view melody, ground;

    std::vector<float> Play() const {
        std::vector<float> round(size_t(beat * float(melody.size()) * frequency));
        const auto pitch = [&](char step, float octave) {
            const int tone = step - '0';
            return root * std::pow(2.0f, octave + float(tone / 5) + float(scale[size_t(tone % 5)]) / 12);
        };
        for (size_t i = 0; i < melody.size(); ++i)
            if (melody[i] != '.') Pluck(round, beat * float(i), pitch(melody[i], 1), 0.1f, 2.6f);
        for (size_t i = 0; i < ground.size(); ++i)
            for (const float octave : {-1.0f, 0.0f})
                Pluck(round, beat * 4 * float(i) + (octave + 1) * beat * 2, pitch(ground[i], octave), 0.1f, 1.4f);
        return round;
    }
};
const Tune villageTune{
    {0, 2, 4, 7, 9}, 196, 0.3f, "4.5.7.5.4.2.3...2.3.5.3.2.0.1...4.5.7.9.7.5.4.2.3.2.1.2.0.......", "0034022003430110"};
const Tune meadowTune{{0, 3, 5, 7, 10}, 147, 0.44f, "5...4.3.2...0...3...4.5.7...5...4.3.2.0.1.....0.", "003300440010"};

// Hoofbeats of a gallop.
std::vector<float> Gallop() {
    constexpr float seconds = 0.8f;
    std::vector<float> samples(size_t(seconds * frequency));
    const std::vector<float> hoof = Step(0.1f, 0.3f, 310);
    for (const float beat : {0.0f, 0.14f, 0.5f, 0.64f})
        for (size_t i = 0; i < hoof.size(); ++i)
            samples[(size_t(beat * seconds * frequency) + i) % samples.size()] += hoof[i];
    return samples;
}

}  // namespace

std::vector<std::pair<std::string, Bytes>> Sounds() {
    std::vector<std::pair<std::string, Bytes>> files;
    const auto add = [&](const char* name, const std::vector<float>& samples) {
        files.emplace_back(name, AudioClip::Encode(samples, 1, frequency));
    };
    add("village.ab/StepInGrass", Step(0.3f, 0, 0));
    add("village.ab/StepOnPath", Step(0.22f, 0.2f, 90));
    add("village.ab/StepOnWood", Step(0.06f, 0.4f, 170));
    add("village.ab/Gallop", Gallop());
    add("village.ab/Blow", Step(1.2f, 0.45f, 120));
    add("village.ab/Rumble", Rumble());
    add("village.ab/Chime", Chime());
    add("player.ab/RunEffect", Step(0.5f, 0, 0));
    add("village.ab/Birds", Birds());
    add("village.ab/Well", Well());
    add("music.ab/Village", villageTune.Play());
    add("music.ab/Meadow", meadowTune.Play());
    return files;
}

}  // namespace sample
