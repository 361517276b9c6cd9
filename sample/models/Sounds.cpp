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

// Rain on grass and leaves: thousands of short rustles, of which a few near ones stand out.
std::vector<float> Rain() {
    std::vector<float> samples(frequency * 6);
    Random random(37);
    for (int drop = 0; drop < 9000; ++drop) {
        const auto first = size_t(random.Range(0, int(samples.size())));
        const float loud = 0.08f + 0.4f * std::pow(random.Range(0.0f, 1.0f), 14.0f), edge = random.Range(0.25f, 0.8f);
        float rough = 0;
        for (size_t i = 0; i < frequency / 30; ++i) {
            const float time = float(i) / frequency;
            rough += edge * (random.Range(-1.0f, 1.0f) - rough);
            samples[(first + i) % samples.size()] += loud * rough * std::exp(-130 * time) * std::min(1.0f, time * 1500);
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

// A heavy impact: a beat whose pitch falls, mixed with the noise of gravel.
std::vector<float> Slam(float pitch, float gravel, float fade) {
    std::vector<float> samples(size_t(4.5f / fade * frequency));
    Random random(23);
    float rough = 0, phase = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const float time = float(i) / frequency, soft = std::min(1.0f, time * 250);
        rough += 0.18f * (random.Range(-1.0f, 1.0f) - rough);
        phase += 2 * kPi * pitch * (0.5f + 0.9f * std::exp(-14 * time)) / frequency;
        samples[i] =
            soft * (0.5f * std::sin(phase) * std::exp(-fade * time) + gravel * rough * std::exp(-1.6f * fade * time));
    }
    return samples;
}

// A blade through the air, or a flame: noise that swells and fades. A higher `edge` makes it sharper.
std::vector<float> Rush(float seconds, float edge, float peak, float loud) {
    std::vector<float> samples(size_t(seconds * frequency));
    Random random(29);
    float low = 0, lower = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const float share = float(i) / float(samples.size());
        const float swell = share < peak ? share / peak : (1 - share) / (1 - peak);
        low += edge * (0.4f + 0.6f * swell) * (random.Range(-1.0f, 1.0f) - low);
        lower += 0.08f * (low - lower);
        samples[i] = loud * swell * swell * (low - lower);
    }
    return samples;
}

void Mix(std::vector<float>& into, float at, const std::vector<float>& sound, float loud = 1) {
    const auto first = size_t(at * frequency);
    into.resize(std::max(into.size(), first + sound.size()));
    for (size_t i = 0; i < sound.size(); ++i) into[first + i] += loud * sound[i];
}

// A fireball that leaves the hand.
std::vector<float> Fire() {
    std::vector<float> samples = Rush(0.8f, 0.3f, 0.25f, 1.1f);
    Mix(samples, 0, Slam(110, 0, 9), 0.5f);
    return samples;
}

// A knight falls: first to his knees, then to the ground.
std::vector<float> Fall() {
    std::vector<float> samples = Slam(95, 0.5f, 16);
    Mix(samples, 0.45f, Slam(70, 0.8f, 9), 0.9f);
    return samples;
}

// The golem collapses into stones.
std::vector<float> Collapse() {
    std::vector<float> samples;
    Random random(31);
    for (float at = 0.1f; at < 1.2f; at += random.Range(0.08f, 0.2f))
        Mix(samples, at, Slam(random.Range(70.0f, 130.0f), 0.9f, random.Range(9.0f, 14.0f)), 0.2f + 0.15f * at);
    Mix(samples, 1.35f, Slam(60, 1.1f, 3), 0.8f);
    return samples;
}

// The golem's running steps.
std::vector<float> Stampede() {
    std::vector<float> samples;
    for (int foot = 0; foot < 5; ++foot) Mix(samples, 0.11f * float(foot), Slam(80, 0.7f, 12), 0.55f);
    return samples;
}

// Small bells or coins, one after the other, with the given pitches.
std::vector<float> Rings(std::initializer_list<float> pitches, float apart, float fade, float loud) {
    std::vector<float> samples;
    float at = 0;
    for (const float pitch : pitches) {
        std::vector<float> ring(size_t(4.5f / fade * frequency));
        for (size_t i = 0; i < ring.size(); ++i) {
            const float time = float(i) / frequency, phase = 2 * kPi * pitch * time;
            ring[i] = loud * (std::sin(phase) + 0.3f * std::sin(2.76f * phase)) * std::exp(-fade * time) *
                      std::min(1.0f, time * 500);
        }
        Mix(samples, at, ring);
        at += apart;
    }
    return samples;
}

// Two licks of a tongue.
std::vector<float> Lick() {
    std::vector<float> samples(size_t(0.4f * frequency));
    float phase = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const float share = std::fmod(float(i) / float(samples.size()) * 2, 1.0f);
        phase += 2 * kPi * (260 + 520 * share * share) / frequency;
        samples[i] = 0.2f * std::pow(std::sin(kPi * share), 2.0f) * (std::sin(phase) + 0.4f * std::sin(2 * phase));
    }
    return samples;
}

// Four puffs of steam, and the wheels on the joints of the rails.
std::vector<float> Train() {
    constexpr float seconds = 1.2f;
    std::vector<float> samples;
    const std::vector<float> puff = Rush(0.26f, 0.45f, 0.15f, 0.55f), joint = Step(0.05f, 0.3f, 420);
    for (int beat = 0; beat < 4; ++beat) Mix(samples, seconds / 4 * float(beat), puff, beat % 2 ? 0.65f : 1);
    for (const float at : {0.1f, 0.19f, 0.7f, 0.79f}) Mix(samples, at, joint, 0.6f);
    samples.resize(size_t(seconds * frequency));
    return samples;
}

// Adds a plucked string that starts at `at` seconds. If it still sounds at the end of the loop, it continues at the
// beginning of the loop.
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
const Tune duskTune{
    {0, 2, 5, 7, 9}, 165, 0.5f, "2...4...5..4....1...2...0.......2...4...7..5....4.2.1...0.......", "0022331100224400"};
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
    add("village.ab/Slam", Slam(75, 0.6f, 5));
    add("village.ab/Star", Slam(130, 0.4f, 8));
    add("village.ab/Swish", Rush(0.35f, 0.7f, 0.4f, 0.4f));
    add("village.ab/Fire", Fire());
    add("village.ab/Fall", Fall());
    add("village.ab/Collapse", Collapse());
    add("village.ab/Stampede", Stampede());
    add("village.ab/Lick", Lick());
    add("village.ab/Coins", Rings({2350, 2960, 2640, 3320}, 0.06f, 16, 0.12f));
    add("village.ab/PickUp", Rings({1320, 1760}, 0.05f, 18, 0.13f));
    add("village.ab/Letter", Rings({1175, 1568}, 0.13f, 8, 0.14f));
    add("village.ab/Train", Train());
    add("village.ab/Chime", Chime());
    add("player.ab/RunEffect", Step(0.5f, 0, 0));
    add("player.ab/Click", Step(0.1f, 0.22f, 900));
    add("village.ab/Birds", Birds());
    add("village.ab/Well", Well());
    add("village.ab/Rain", Rain());
    add("music.ab/Dusk", duskTune.Play());
    add("music.ab/Village", villageTune.Play());
    add("music.ab/Meadow", meadowTune.Play());
    return files;
}

}  // namespace sample
