// Regular expressions that are safe with hostile texts and patterns: a search that takes too many steps is logged and
// finds nothing.
//
//     static const Regex voice("len=(\\d+)");
//     if (auto match = voice.Search(line)) seconds = match->groups[1];
//
// Letters and digits of all languages count as such ("\w", "\d"). Can be used on any thread.
#pragma once

#include "engine/Common.h"

namespace engine {

class Regex {
public:
    enum Options { None = 0, IgnoreCase = 1, DotMatchesLineEnds = 2 };

    struct Match {
        size_t begin = 0, end = 0;        // positions in the searched text, in bytes
        std::vector<std::string> groups;  // 0 is the whole match; a group that took no part is empty
    };

    // Throws FormatError if the pattern is invalid.
    explicit Regex(std::string_view pattern, int options = None);
    // Returns the compiled pattern from a cache, which compiles each pattern only once. For patterns that scripts use
    // again and again.
    static std::shared_ptr<const Regex> Cached(const std::string& pattern);

    // Returns the first match that begins at byte `from` or later.
    std::optional<Match> Search(std::string_view text, size_t from = 0) const;
    bool IsMatch(std::string_view text) const { return Search(text).has_value(); }
    std::vector<Match> SearchAll(std::string_view text) const;

private:
    std::string pattern_;
    std::shared_ptr<void> code_;
};

}  // namespace engine
