/*
 * Compiles patterns with PCRE2 and runs them over UTF-8 text. The constructor turns a pattern into
 * compiled code or throws; Search runs that code once and copies the groups out of PCRE2's result,
 * and SearchAll repeats Search from behind the last match. Searching doesn't change a Regex: each
 * search has its own match data and shares only the limits, which are set up once. Cached keeps
 * compiled patterns in a table guarded by a mutex.
 */
#include "engine/text/Regex.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

constexpr uint32_t kMostSteps = 1'000'000, kMostDepth = 10'000, kMostKilobytes = 20'000;
constexpr size_t kMostCached = 256;

std::string ErrorText(int code) {
    PCRE2_UCHAR text[256];
    pcre2_get_error_message(code, text, sizeof text);
    return reinterpret_cast<char*>(text);
}

pcre2_match_context* Limits() {
    // The initializer runs once even if several threads arrive together; after that, searches only
    // read the context.
    static pcre2_match_context* limits = [] {
        auto context = pcre2_match_context_create(nullptr);
        pcre2_set_match_limit(context, kMostSteps);
        pcre2_set_depth_limit(context, kMostDepth);
        pcre2_set_heap_limit(context, kMostKilobytes);
        return context;
    }();
    return limits;
}

}  // namespace

Regex::Regex(std::string_view pattern, int options) : pattern_(pattern) {
    // With MATCH_INVALID_UTF, broken bytes in a text match nothing instead of making the whole
    // search fail. "\C" is refused, since it could split a character.
    uint32_t flags = PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF | PCRE2_NEVER_BACKSLASH_C;
    if (options & IgnoreCase) flags |= PCRE2_CASELESS;
    if (options & DotMatchesLineEnds) flags |= PCRE2_DOTALL;
    int error = 0;
    PCRE2_SIZE place = 0;
    auto code =
        pcre2_compile(reinterpret_cast<PCRE2_SPTR>(pattern.data()), pattern.size(), flags, &error, &place, nullptr);
    if (!code)
        throw FormatError(fmt::format("bad regular expression \"{}\" at {}: {}", pattern, place, ErrorText(error)));
    code_.reset(code, [](void* c) { pcre2_code_free(static_cast<pcre2_code*>(c)); });
}

std::shared_ptr<const Regex> Regex::Cached(const std::string& pattern) {
    static std::mutex lock;
    static auto* cache = new std::unordered_map<std::string, std::shared_ptr<const Regex>>;
    std::scoped_lock guard(lock);
    if (auto found = cache->find(pattern); found != cache->end()) return found->second;
    // Callers that still hold a pattern keep it alive through their shared pointer.
    if (cache->size() >= kMostCached) cache->clear();
    // A bad pattern throws before anything is inserted, so the table holds only compiled ones.
    return cache->emplace(pattern, std::make_shared<Regex>(pattern)).first->second;
}

std::optional<Regex::Match> Regex::Search(std::string_view text, size_t from) const {
    if (from > text.size()) return std::nullopt;
    auto code = static_cast<pcre2_code*>(code_.get());
    std::unique_ptr<pcre2_match_data, void (*)(pcre2_match_data*)> data(
        pcre2_match_data_create_from_pattern(code, nullptr), pcre2_match_data_free);
    int count = pcre2_match(code, reinterpret_cast<PCRE2_SPTR>(text.data() ? text.data() : ""), text.size(), from, 0,
                            data.get(), Limits());
    if (count == PCRE2_ERROR_NOMATCH) return std::nullopt;
    if (count < 0) {
        LogWarning("regular expression \"{}\" gave up on a text of {} bytes: {}", pattern_, text.size(),
                   ErrorText(count));
        return std::nullopt;
    }
    const PCRE2_SIZE* places = pcre2_get_ovector_pointer(data.get());
    // Where PCRE2 permits "\K" in a lookahead, the start can lie behind the end; such a match
    // becomes an empty one.
    Match match{places[0], std::max(places[0], places[1]), {}};
    for (uint32_t i = 0; i < pcre2_get_ovector_count(data.get()); ++i) {
        bool took = places[2 * i] != PCRE2_UNSET && places[2 * i + 1] > places[2 * i];
        match.groups.emplace_back(took ? text.substr(places[2 * i], places[2 * i + 1] - places[2 * i]) : "");
    }
    return match;
}

std::vector<Regex::Match> Regex::SearchAll(std::string_view text) const {
    std::vector<Match> all;
    size_t from = 0;
    // For "x*" in "aé" (3 bytes), this finds empty matches at 0, 1 and 3; then `from` is 4, past
    // the end, and Search returns nothing.
    while (auto match = Search(text, from)) {
        from = match->end;
        if (match->begin == match->end)  // an empty match: go on behind the next character
            do ++from;
            while (from < text.size() && (text[from] & 0xC0) == 0x80);
        all.push_back(std::move(*match));
    }
    return all;
}

}  // namespace engine
