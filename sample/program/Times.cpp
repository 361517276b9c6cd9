/*
 * Splits each frame into the engine's phases and sorts the frames into those before the login
 * window and those of each map, while loading and while playing. The world calls Stamp for each
 * phase, EndFrame adds up the phases and files the sum, and NotePicture compares the device's
 * totals with those of the last call. All spans are taken from a clock that stands still while the
 * device works. Tell turns what was gathered into text.
 */
#include "sample/program/Times.h"

#include <numeric>

#include "client/scene/loading/MapLoader.h"
#include "engine/core/Time.h"
#include "engine/text/Number.h"
#include "sample/play/Hand.h"

namespace sample {
namespace {

// Indexed by Phase, so the order must be that of the enum. A phase added there without a name here
// would leave a null pointer at the end.
constexpr std::array<const char*, size_t(Phase::Count)> names{
    "scene loads",  "fixed steps", "updates",   "tweens",  "sequences",      "animators",   "cut-scenes",
    "late updates", "particles",   "interface", "drawing", "ends of frames", "destructions"};

}  // namespace

// The callbacks keep a pointer to this object, so it must stay in place and outlive the world's
// calls to them.
Times::Times(World& world, const TimedDevice& device) : device_(device), begin_(Time::realTime()) {
    for (size_t i = 0; i < spent_.size(); ++i) world.OnPhase(Phase(i), "times", [=, this] { Stamp(Phase(i)); });
}

void Times::BeginFrame() {
    last_ = Now();
}

// The time since the previous stamp goes to this phase, and the stamp becomes the start of the
// next one, which leaves no gap between phases. From 10.000 s to 10.004 s gives 4 ms.
void Times::Stamp(Phase phase) {
    const double now = Now();
    spent_[size_t(phase)] = float(now - std::exchange(last_, now)) * 1000;
}

void Times::EndFrame() {
    const auto most = Phase(std::max_element(spent_.begin(), spent_.end()) - spent_.begin());
    const float length = std::accumulate(spent_.begin(), spent_.end(), 0.0f);
    // Comes before the return below, because maps are followed after the login too, whereas start_
    // stops growing once the login window has been seen.
    NoteMap(length, most);
    if (login_ > 0) return;
    start_.Add(length, most);
    if (Hand::Sees("Login/Panel/Enter")) login_ = Time::realTime() - begin_;
}

void Times::NotePicture() {
    // The totals are stored even if the frame is then ignored; otherwise the first frame after
    // loading would be charged with everything drawn during it. Totals of 500 and then 620 calls
    // mean 120 in this frame.
    const Picture sum{device_.drawCalls(), device_.triangles()}, before = std::exchange(drawn_, sum);
    if (IsLoadingMap() || maps_.empty()) return;
    Picture& largest = maps_.back().largest;
    // Calls and triangles are kept separately, so the two maxima may stem from different frames.
    largest.calls = std::max(largest.calls, sum.calls - before.calls);
    largest.triangles = std::max(largest.triangles, sum.triangles - before.triangles);
}

// Answers a question but also keeps the list of maps: the loading screen's appearance opens an
// entry, its disappearance closes it. A ready of 0 marks an entry as still loading, so asking
// again in the same frame adds nothing.
bool Times::IsLoadingMap() {
    const bool isLoading = Hand::Sees("MapLoadingScreen");
    if (isLoading && (maps_.empty() || maps_.back().ready > 0)) maps_.push_back({.begin = Time::realTime()});
    if (!isLoading && !maps_.empty() && maps_.back().ready == 0) {
        maps_.back().ready = Time::realTime();
        maps_.back().name = client::MapLoader::Instance()->SceneName();
    }
    return isLoading;
}

void Times::NoteMap(float length, Phase most) {
    // Must come before maps_.back() is used, since it may append the map to which this frame
    // belongs. Frames before the first loading screen belong to no map.
    const bool isLoading = IsLoadingMap();
    if (!maps_.empty()) (isLoading ? maps_.back().loading : maps_.back().playing).Add(length, most);
}

void Times::Frames::Add(float length, Phase most) {
    milliseconds.push_back(length);
    if (length <= longest) return;
    longest = length;
    reason = most;
}

std::string Times::Frames::Tell() const {
    if (milliseconds.empty()) return "no frames";
    std::vector<float> sorted = milliseconds;
    std::sort(sorted.begin(), sorted.end());
    // A frame has 1000 / 60 = 16.7 ms. Of 10, 12, 17 and 30 ms two are late, and the middle value
    // shown is sorted[2], 17 ms.
    const auto late = sorted.end() - std::upper_bound(sorted.begin(), sorted.end(), 1000 / 60.0f);
    return fmt::format(
        "{} frames, half of them below {:.1f} ms, the longest {:.1f} ms ({}); {} too slow for 60 frames per second",
        sorted.size(), sorted[sorted.size() / 2], longest, names[size_t(reason)],
        late == 0 ? "none" : std::to_string(late));
}

std::string Times::Tell() const {
    std::string text = "Frame times, without the time spent in the graphics driver:\n";
    if (login_ > 0) text += fmt::format("  login window shown after {:.2f} s ({})\n", login_, start_.Tell());
    // A map whose loading hasn't ended has no duration yet and is left out.
    for (const Map& map : maps_)
        if (map.ready > 0)
            text += fmt::format("  {}: loaded after {:.2f} s ({})\n      then {}\n", map.name, map.ready - map.begin,
                                map.loading.Tell(), map.playing.Tell());
    text += "The most complex frame of each map:\n";
    for (const Map& map : maps_)
        if (map.largest.calls > 0)
            text += fmt::format("  {}: {} calls, {} triangles\n", map.name, map.largest.calls,
                                FormatNumber(map.largest.triangles, "N0"));
    return text;
}

}  // namespace sample
