/*
 * Expands one 64-bit seed into four words of state and draws integers, directions and points from
 * them. The sphere and circle functions reach Next through Range and Value, so the number and
 * order of calls decide what later calls return. UniqueId reads the system's random device instead
 * and leaves that state alone.
 */
#include "engine/math/Random.h"

#include <bit>
#include <random>

namespace engine {

Random& Random::Shared() {
    static Random shared(std::random_device{}());
    return shared;
}

void Random::Seed(uint64_t seed) {
    for (uint64_t& word : state_) {  // splitmix64 spreads the seed over the whole state
        // The four sums differ and the mixing maps different inputs to different words, so at most
        // one word is 0. An all-zero state would make Next return 0 forever.
        seed += 0x9e3779b97f4a7c15;
        uint64_t z = seed;
        z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9;
        z = (z ^ (z >> 27)) * 0x94d049bb133111eb;
        word = z ^ (z >> 31);
    }
}

// xoshiro256**
uint64_t Random::Next() {
    // Both values come from the old state_[1], which the steps below overwrite.
    uint64_t result = std::rotl(state_[1] * 5, 7) * 9, t = state_[1] << 17;
    state_[2] ^= state_[0];
    state_[3] ^= state_[1];
    state_[1] ^= state_[2];
    state_[0] ^= state_[3];
    state_[2] ^= t;
    state_[3] = std::rotl(state_[3], 45);
    return result;
}

int Random::Range(int low, int high) {
    if (low > high) std::swap(low, high);
    // Unsigned, because the width may exceed an int: -2000000000 to 2000000000 gives 4000000000.
    uint64_t count = static_cast<uint32_t>(high) - static_cast<uint32_t>(low);
    // Scales the upper 32 bits down to the width: for 0 to 10, a draw of 2^31 gives 5.
    return static_cast<int>(static_cast<uint32_t>(low) + static_cast<uint32_t>((Next() >> 32) * count >> 32));
}

Vec3 Random::OnUnitSphere() {
    // Slices of equal height have equal area on a sphere, so an even y spreads the points evenly.
    float y = Range(-1.0f, 1.0f), turn = Range(0.0f, 2 * kPi), level = std::sqrt(std::max(0.0f, 1 - y * y));
    return {level * std::cos(turn), y, level * std::sin(turn)};
}

Vec3 Random::InsideUnitSphere() {
    Vec3 direction = OnUnitSphere();
    // Volume grows with the cube of the radius: a value of 0.125 gives 0.5.
    return direction * std::cbrt(Value());
}

Vec2 Random::InsideUnitCircle() {
    // Area grows with the square of the radius: 0.25 gives 0.5.
    float turn = Range(0.0f, 2 * kPi), reach = std::sqrt(Value());
    return Vec2{std::cos(turn), std::sin(turn)} * reach;
}

UniqueId UniqueId::New() {
    thread_local std::random_device device;
    UniqueId id;
    for (size_t i = 0; i < id.bytes.size(); i += 4) {
        uint32_t word = device();
        std::memcpy(&id.bytes[i], &word, 4);
    }
    id.bytes[6] = (id.bytes[6] & 0x0f) | 0x40;  // UUID version 4: a random id
    // Sets the top two bits to 10, the UUID variant.
    id.bytes[8] = (id.bytes[8] & 0x3f) | 0x80;
    return id;
}

std::string UniqueId::Text() const {
    std::string text;
    for (size_t i = 0; i < bytes.size(); ++i) {
        if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
        fmt::format_to(std::back_inserter(text), "{:02x}", bytes[i]);
    }
    return text;
}

}  // namespace engine
