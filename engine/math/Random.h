// The one source of random numbers for the project. With the same seed, everything runs the same again.
//
//     int index = Random::Shared().Range(0, count);     // 0 to count - 1
//     Random own(17);                                   // a separate generator, for effects that must repeat
#pragma once

#include "engine/math/Vec.h"

namespace engine {

class Random {
public:
    explicit Random(uint64_t seed) { Seed(seed); }

    // The game's shared generator, seeded by the system. Main thread only.
    static Random& Shared();

    void Seed(uint64_t seed);
    uint64_t Next();

    // Returns `low` to `high` - 1, or `low` if the range is empty. Bounds in the wrong order are swapped.
    int Range(int low, int high);
    // Returns a number between `low` and `high`; both ends are possible.
    float Range(float low, float high) { return low + (high - low) * Value(); }
    // Returns 0 to 1; both ends are possible.
    float Value() { return static_cast<float>(Next() >> 40) / 0xffffff; }

    Vec3 OnUnitSphere();
    Vec3 InsideUnitSphere();
    Vec2 InsideUnitCircle();

private:
    uint64_t state_[4];
};

// 128 random bits, which make the id unique everywhere. Works on any thread and doesn't depend on seeds.
struct UniqueId {
    std::array<uint8_t, 16> bytes{};

    static UniqueId New();
    // Returns text such as "6fa459ea-ee8a-4ca4-894e-db77e160355e".
    std::string Text() const;
};

}  // namespace engine
