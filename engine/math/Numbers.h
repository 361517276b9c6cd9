// Conversions and integer arithmetic where plain C++ leaves the result undefined: one named function for each rule.
//
//     int frames = ToInt(seconds * 60);            // toward zero; NaN and numbers that don't fit give INT_MIN
//     int cents = RoundToInt(price * 100);         // halves to the even neighbour
//     hash = WrapAdd(WrapMul(hash, 31), value);    // wraps around on overflow
#pragma once

#include "engine/core/Errors.h"

namespace engine {

template <class Int>
constexpr Int Truncate(double value) {
    constexpr double limit = static_cast<double>(Int{1} << (sizeof(Int) * 8 - 2)) * 2;
    return value >= -limit && value < limit ? static_cast<Int>(value) : std::numeric_limits<Int>::min();
}
constexpr int ToInt(double value) {
    return Truncate<int>(value);
}
constexpr int64_t ToInt64(double value) {
    return Truncate<int64_t>(value);
}

// nearbyint follows the rounding mode, which is always "nearest, halves to even" in this project.
inline double RoundHalfEven(double value) {
    return std::nearbyint(value);
}
inline int RoundToInt(double value) {
    return ToInt(RoundHalfEven(value));
}

// Truncates toward zero and keeps the low bits: -1 as uint8_t is 255, 3.9 as int is 3, 2^32 + 5 as int is 5.
template <class Int>
constexpr Int LowBits(double value) {
    if (value >= 0 && value < 18446744073709551616.0) return static_cast<Int>(static_cast<uint64_t>(value));
    return static_cast<Int>(ToInt64(value));
}

template <class Int>
constexpr Int WrapAdd(Int a, std::type_identity_t<Int> b) {
    using Bits = std::make_unsigned_t<Int>;
    return static_cast<Int>(static_cast<Bits>(a) + static_cast<Bits>(b));
}
template <class Int>
constexpr Int WrapSub(Int a, std::type_identity_t<Int> b) {
    using Bits = std::make_unsigned_t<Int>;
    return static_cast<Int>(static_cast<Bits>(a) - static_cast<Bits>(b));
}
template <class Int>
constexpr Int WrapMul(Int a, std::type_identity_t<Int> b) {
    static_assert(sizeof(Int) >= sizeof(int), "smaller kinds would be multiplied as int");
    using Bits = std::make_unsigned_t<Int>;
    return static_cast<Int>(static_cast<Bits>(a) * static_cast<Bits>(b));
}

// Shift counts are taken modulo the width, negative ones too: ShiftLeft(1, 33) is 2, ShiftLeft(1, -1) is INT_MIN.
template <class Int>
constexpr Int ShiftLeft(Int value, int count) {
    return static_cast<Int>(static_cast<std::make_unsigned_t<Int>>(value) << (count & (sizeof(Int) * 8 - 1)));
}
template <class Int>
constexpr Int ShiftRight(Int value, int count) {
    return static_cast<Int>(value >> (count & (sizeof(Int) * 8 - 1)));
}

// Return the quotient and the remainder of two integers. Throw BadArgument if `b` is 0, for which the processor would
// stop the program.
template <class Int>
constexpr Int Divide(Int a, std::type_identity_t<Int> b) {
    if (b == 0) throw BadArgument(fmt::format("division of {} by zero", a));
    if (std::is_signed_v<Int> && b == static_cast<Int>(-1)) return WrapSub<Int>(0, a);
    return a / b;
}
template <class Int>
constexpr Int Remainder(Int a, std::type_identity_t<Int> b) {
    if (b == 0) throw BadArgument(fmt::format("remainder of {} by zero", a));
    return std::is_signed_v<Int> && b == static_cast<Int>(-1) ? 0 : a % b;
}

}  // namespace engine
