// Texts and lists, the client's own rules. (Values from JSON objects: engine/json's ReadMember.)
#pragma once

#include "client/Common.h"
#include "engine/core/Lists.h"
#include "engine/math/Vec.h"
#include "engine/text/Text.h"

namespace client {

enum class CompareMode { less = 0, equal = 1, great = 2, lessEqual = 3, greatEqaul = 4 };
BOOST_DESCRIBE_ENUM(CompareMode, less, equal, great, lessEqual, greatEqaul)

// A namespace, so that the helpers for scene objects can stand in a file of their own.
namespace CommonHelper {

inline constexpr int byteToKB = 1024, byteToMB = 1048576;

// On the ground.
inline float Distance2D(const Vec3& left, const Vec3& right) {
    return Distance(left.xz(), right.xz());
}

inline void RemoveZero(std::vector<int>& list) {
    std::erase(list, 0);
}
// Empty entries and destroyed objects.
template <class T>
void RemoveNull(std::vector<T>& list) {
    RemoveDead(list);
}

inline bool QStartsWith(std::string_view a, std::string_view b) {
    return a.starts_with(b);
}
// True when either text ends with the other.
inline bool QEndsWith(std::string_view a, std::string_view b) {
    return a.ends_with(b) || b.ends_with(a);
}
inline bool QEquals(std::string_view a, std::string_view b) {
    return EqualsIgnoreCase(a, b);
}
inline std::string QToLower(std::string_view a) {
    return ToLower(a);
}

inline void QSplit(std::string_view a, char c, std::vector<std::string>& output) {
    output = Split(a, c);
}
// Into one list that all share: the next call overwrites it.
const std::vector<std::string>& QSplit_S(std::string_view a, char c);

// "512B", "1.5000KB", "3.2500M"
std::string FormatSize(int64_t size);

// How well a text matches what somebody typed: 100 for each letter in its place, 40 for one elsewhere, up to 10 for a
// similar length. 0 is no match.
int QuickFuzzyString_Impl(std::string_view keyword, std::string_view compareValue);
// Best first. With `cullNotMatch` only what matches; without it all, and `input` itself is sorted too.
std::vector<std::string> QuickSearchFuzzyStrings(std::string_view keyword, std::vector<std::string>& input,
                                                 bool cullNotMatch);
// The indexes of what matches, best first.
std::vector<int> QuickSearchFuzzyStrings(std::string_view keyword, std::span<const std::string> input);

}  // namespace CommonHelper
}  // namespace client
