// Texts in the player's language, by key. They come from the scripts and are cached.
//
//     std::string title = Language::Get("shop_title").value_or("");
//     std::string left = Language::MinusTimeString(90, true);     // by the pattern "cooldown_backward_min"
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"

namespace client {

class Language {
public:
    using Texts = OrderedMap<std::string, std::optional<std::string>>;

    // Empties the cache of texts. Must be called before the first `Get`.
    static void Init() { m_Lang.emplace(); }
    static Texts& langData();

    // Returns the text for the key, or nullopt if the scripts have no such text.
    static std::optional<std::string> Get(const std::string& key);

    // Translates a text of the client's own code. Such texts are Chinese, and are the keys of their translations.
    // Returns the text itself if there is no translation.
    //     Toast(Language::Translate("录音时间过短"))
    static std::string Translate(const std::string& own) { return m_Lang ? Get(own).value_or(own) : own; }

    // Format a time in seconds as seconds, minutes and seconds, hours and minutes, or days and hours. `backward`
    // selects the texts for countdowns.
    static std::string SecondTimeString(float time, bool backward);
    static std::string MinusTimeString(float time, bool backward);
    static std::string HourTimeString(float time, bool backward);
    static std::string DayTimeString(float time, bool backward);

    static bool HasChinese(std::string_view input);

private:
    static std::string Countdown(const char* unit, bool backward, float first, float second = 0);
    static inline std::optional<Texts> m_Lang;
};

}  // namespace client
