/*
 * Adds up time per label on a monotonic clock while a FrameCosts exists. A Span reads the clock
 * when it starts and adds the difference to its label's entry when it ends, so a span inside
 * another counts in both.
 */
#include "engine/core/FrameCosts.h"

#include "engine/core/Component.h"
#include "engine/core/Errors.h"
#include "engine/core/Type.h"

namespace engine {

static double Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

FrameCosts::FrameCosts() {
    if (current_) throw InvalidOperation("frame costs are already being measured");
    current_ = this;
}
FrameCosts::~FrameCosts() {
    current_ = nullptr;
}

// Takes the name before the call, since the component may be destroyed when it returns.
FrameCosts::Span::Span(const char* what, const Component* component)
    : what_(component ? fmt::format("{} of {}", what, component->type().shortName) : what), begin_(Now()) {}

FrameCosts::Span::~Span() {
    // The FrameCosts may have ended during the measured call; this time is then dropped.
    if (!current_) return;
    Entry& entry = current_->entries_[what_];
    entry.seconds += Now() - begin_;
    ++entry.calls;
}

std::vector<FrameCosts::Entry> FrameCosts::Largest(size_t count) const {
    std::vector<Entry> all;
    // Entries in the map leave `what` empty, as the key holds the label.
    for (const auto& [what, entry] : entries_) all.push_back({what, entry.seconds, entry.calls});
    std::sort(all.begin(), all.end(), [](const Entry& a, const Entry& b) { return a.seconds > b.seconds; });
    all.resize(std::min(count, all.size()));
    return all;
}

}  // namespace engine
