#include "engine/input/InputTrack.h"

#include <charconv>

#include "engine/core/Errors.h"

namespace engine {
namespace {

constexpr std::array<std::pair<const char*, InputEvent::Kind>, 4> touches{{{"down", InputEvent::TouchDown},
                                                                           {"move", InputEvent::TouchMove},
                                                                           {"up", InputEvent::TouchUp},
                                                                           {"cancel", InputEvent::TouchCancel}}};
constexpr std::array<std::pair<const char*, InputEvent::Kind>, 3> buttons{
    {{"down", InputEvent::MouseDown}, {"up", InputEvent::MouseUp}, {"move", InputEvent::MouseMove}}};
constexpr std::array<std::pair<const char*, InputEvent::Kind>, 2> keys{
    {{"down", InputEvent::KeyDown}, {"up", InputEvent::KeyUp}}};

// Splits a line into words.
class Line {
public:
    Line(std::string_view text, int number) : text_(text), whole_(text), number_(number) {}
    std::string_view Word() {
        while (!text_.empty() && text_[0] == ' ') text_.remove_prefix(1);
        std::string_view word = text_.substr(0, text_.find(' '));
        if (word.empty()) Fail("a value is missing");
        text_.remove_prefix(word.size());
        return word;
    }
    template <class T = float>
    T Number() {
        std::string_view word = Word();
        T value = 0;
        if (std::from_chars(word.data(), word.data() + word.size(), value).ptr != word.data() + word.size())
            Fail(fmt::format("\"{}\" is no number", word));
        return value;
    }
    Vec2 Place() {
        const float x = Number();
        return {x, Number()};
    }
    template <size_t count>
    InputEvent::Kind Choice(const std::array<std::pair<const char*, InputEvent::Kind>, count>& choices) {
        const std::string_view word = Word();
        for (const auto& [name, kind] : choices)
            if (word == name) return kind;
        Fail(fmt::format("\"{}\" is not valid here", word));
    }
    std::string_view Rest() { return text_.substr(std::min<size_t>(text_.size(), 1)); }
    [[noreturn]] void Fail(const std::string& why) const {
        throw FormatError(fmt::format("recorded input, line {} (\"{}\"): {}", number_, whole_, why));
    }

private:
    std::string_view text_, whole_;
    int number_;
};

template <size_t count>
const char* NameOf(const std::array<std::pair<const char*, InputEvent::Kind>, count>& choices, InputEvent::Kind kind) {
    for (const auto& [name, each] : choices)
        if (each == kind) return name;
    return nullptr;
}

InputEvent ReadEvent(Line& line) {
    const std::string_view what = line.Word();
    if (what == "key") {
        const KeyCode key = FindKey(line.Word());
        if (key == KeyCode::None) line.Fail("unknown key");
        return {line.Choice(keys), int64_t(key)};
    }
    if (what == "touch" || what == "mouse") {
        const auto id = line.Number<int64_t>();
        const InputEvent::Kind kind = what == "touch" ? line.Choice(touches) : line.Choice(buttons);
        return {kind, id, line.Place()};
    }
    if (what == "scroll") return {InputEvent::Scroll, 0, line.Place()};
    if (what == "type") return {InputEvent::Typed, 0, {}, std::string(line.Rest())};
    if (what == "compose") return {InputEvent::Composing, 0, {}, std::string(line.Rest())};
    line.Fail(fmt::format("\"{}\" is none of key, touch, mouse, scroll, type, compose", what));
}

}  // namespace

InputTrack InputTrack::Parse(std::string_view text) {
    InputTrack track;
    for (int number = 1; !text.empty(); ++number) {
        const size_t end = std::min(text.find('\n'), text.size());
        std::string_view written = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        if (!written.empty() && written.back() == '\r') written.remove_suffix(1);
        if (written.find_first_not_of(' ') == std::string_view::npos || written[written.find_first_not_of(' ')] == '#')
            continue;
        Line line(written, number);
        const float time = line.Number();
        track.entries.push_back({time, ReadEvent(line)});
    }
    std::stable_sort(track.entries.begin(), track.entries.end(),
                     [](const Entry& a, const Entry& b) { return a.time < b.time; });
    return track;
}

std::string InputTrack::ToText() const {
    std::string text;
    for (const auto& [time, event] : entries) {
        text += fmt::format("{:.3f} ", time);
        if (const char* name = NameOf(touches, event.kind))
            text += fmt::format("touch {} {} {} {}\n", event.id, name, event.position.x, event.position.y);
        else if (const char* name = NameOf(buttons, event.kind))
            text += fmt::format("mouse {} {} {} {}\n", event.id, name, event.position.x, event.position.y);
        else if (const char* name = NameOf(keys, event.kind))
            text += fmt::format("key {} {}\n", KeyName(KeyCode(event.id)), name);
        else if (event.kind == InputEvent::Scroll)
            text += fmt::format("scroll {} {}\n", event.position.x, event.position.y);
        else
            text += fmt::format("{} {}\n", event.kind == InputEvent::Composing ? "compose" : "type", event.text);
    }
    return text;
}

}  // namespace engine
