// The ranking of search results: how well a text matches a keyword.
#include "client/common/CommonHelper.h"
#include "engine/text/Unicode.h"

namespace client::CommonHelper {
namespace {

struct SortableString {
    std::string content;
    int score;
};
// Higher scores come first. Among equal scores, the text for which CompareForReaders gives a
// positive result comes first, so the tie order is descending.
bool CompareSortableString(const SortableString& s, const SortableString& d) {
    return s.score != d.score ? s.score > d.score : CompareForReaders(s.content, d.content) > 0;
}

struct SortableIndex {
    int index, score;
};
// Equal scores keep the order of the input, because the smaller index goes first. Indices are
// unique, so no two entries tie and a plain std::sort gives a fixed result.
bool CompareSortableIndex(const SortableIndex& s, const SortableIndex& d) {
    return s.score != d.score ? s.score > d.score : s.index < d.index;
}

}  // namespace

// Compares in UTF-16 units, so a Chinese character counts as one position and not as three bytes.
// For the keyword "abc" and the text "acb", a gives 100, b and c give 40 each, and the equal
// length adds 10: 190.
int QuickFuzzyString_Impl(std::string_view keyword, std::string_view compareValue) {
    const std::u16string wanted = ToUtf16(keyword), text = ToUtf16(compareValue);
    int score = 0;
    for (size_t i = 0; i < wanted.size(); ++i) {
        char16_t letter = wanted[i];
        // Spaces, including the full-width one, score nothing but still take up a position, so the
        // letters after them are compared further along in the text.
        if (letter == u' ' || letter == u'\u3000') continue;
        if (i < text.size() && text[i] == letter)
            score += 100;
        else if (i < text.size() && (text[i] == 0 || letter == 0))
            score += 60;
        else if (text.find(letter) != text.npos)
            score += 40;
    }
    // Without this exit, the length bonus would turn a text that shares no letter with the keyword
    // into a match.
    if (score < 1) return score;
    return score + std::max(10 - std::abs(static_cast<int>(std::ssize(wanted) - std::ssize(text))), 0);
}

std::vector<std::string> QuickSearchFuzzyStrings(std::string_view keyword, std::vector<std::string>& input,
                                                 bool cullNotMatch) {
    std::vector<SortableString> ranked;
    for (const std::string& text : input)
        if (int score = QuickFuzzyString_Impl(keyword, text); score > 0 || !cullNotMatch)
            ranked.push_back({text, score});
    // Stable, so texts that compare as equal stay in their input order.
    std::stable_sort(ranked.begin(), ranked.end(), CompareSortableString);
    std::vector<std::string> result;
    for (SortableString& entry : ranked) result.push_back(std::move(entry.content));
    // Without culling, the result holds every text, so it can replace the input without losing
    // entries.
    if (!cullNotMatch) input = result;
    return result;
}

std::vector<int> QuickSearchFuzzyStrings(std::string_view keyword, std::span<const std::string> input) {
    std::vector<SortableIndex> ranked;
    for (int i = 0; i < std::ssize(input); ++i)
        if (int score = QuickFuzzyString_Impl(keyword, input[i]); score > 0) ranked.push_back({i, score});
    std::sort(ranked.begin(), ranked.end(), CompareSortableIndex);
    std::vector<int> result;
    for (const SortableIndex& entry : ranked) result.push_back(entry.index);
    return result;
}

}  // namespace client::CommonHelper
