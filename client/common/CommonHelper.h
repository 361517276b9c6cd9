// Helpers for texts and lists, with the client's own rules. (To read values from JSON objects, use ReadMember in
// engine/json.)
#pragma once

#include "client/Common.h"
#include "engine/core/Lists.h"
#include "engine/math/Vec.h"
#include "engine/text/Text.h"

namespace client {

enum class CompareMode { less = 0, equal = 1, great = 2, lessEqual = 3, greatEqaul = 4 };
BOOST_DESCRIBE_ENUM(CompareMode, less, equal, great, lessEqual, greatEqaul)

// A namespace instead of a class, so that the helpers for scene objects can be declared in another file.
namespace CommonHelper {

inline constexpr int byteToKB = 1024, byteToMB = 1048576;

// The distance on the ground plane; the height is ignored.
inline float Distance2D(const Vec3& left, const Vec3& right) {
    return Distance(left.xz(), right.xz());
}

inline void RemoveZero(std::vector<int>& list) {
    std::erase(list, 0);
}
// Removes null entries and references to destroyed objects.
template <class T>
void RemoveNull(std::vector<T>& list) {
    RemoveDead(list);
}

inline bool QStartsWith(std::string_view a, std::string_view b) {
    return a.starts_with(b);
}
// True if either text ends with the other.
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
// Splits the text at each `c`. Returns a shared list, which the next call overwrites.
const std::vector<std::string>& QSplit_S(std::string_view a, char c);

// Returns a size as text: "512B", "1.5000KB", "3.2500M".
std::string FormatSize(int64_t size);

// Rates how well a text matches a search keyword: 100 for each letter in the same position, 40 for a letter found
// elsewhere, up to 10 for a similar length. 0 means no match.
int QuickFuzzyString_Impl(std::string_view keyword, std::string_view compareValue);
// Sorts `input` by how well the texts match, best match first, and returns a copy. With `cullNotMatch`, `input` stays
// unchanged, and only the matching texts are returned.
std::vector<std::string> QuickSearchFuzzyStrings(std::string_view keyword, std::vector<std::string>& input,
                                                 bool cullNotMatch);
// Returns the indices of the matching texts, best match first.
std::vector<int> QuickSearchFuzzyStrings(std::string_view keyword, std::span<const std::string> input);

}  // namespace CommonHelper
}  // namespace client
