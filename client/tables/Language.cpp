#include "client/tables/Language.h"

#include "client/tables/TableHost.h"
#include "engine/text/Format.h"
#include "engine/text/Unicode.h"

namespace client {

Language::Texts& Language::langData() {
    if (!m_Lang) throw InvalidOperation("Language::Init has to be called before texts are read");
    return *m_Lang;
}

std::optional<std::string> Language::Get(const std::string& key) {
    if (auto* text = langData().Find(key)) return *text;
    if (!TableHost::GetLanguage) return std::nullopt;  // the scripts aren't loaded yet: doesn't cache the result
    std::optional<std::string> text = TableHost::GetLanguage(key);
    langData().TryAdd(key, text);
    return text;
}

std::string Language::Countdown(const char* unit, bool backward, float first, float second) {
    std::string key = fmt::format("cooldown_{}_{}", backward ? "backward" : "forward", unit);
    return FormatText(Get(key).value_or(""), first, second);
}

std::string Language::SecondTimeString(float time, bool backward) {
    return Countdown("sec", backward, time);
}
std::string Language::MinusTimeString(float time, bool backward) {
    return Countdown("min", backward, time / 60, std::fmod(time, 60.0f));
}
std::string Language::HourTimeString(float time, bool backward) {
    return Countdown("hour", backward, time / 3600, std::fmod(time, 3600.0f) / 60);
}
std::string Language::DayTimeString(float time, bool backward) {
    return Countdown("day", backward, time / 86400, std::fmod(time, 86400.0f) / 3600);
}

bool Language::HasChinese(std::string_view input) {
    for (size_t at = 0; at < input.size();)
        if (char32_t c = NextCodePoint(input, at); c >= 0x4E00 && c <= 0x9FBB) return true;
    return false;
}

}  // namespace client
