// Texts in the player's language, by key. The scripts know them; each is asked for once.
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

    // Needed before the first `Get`.
    static void Init() { m_Lang.emplace(); }
    static Texts& langData();

    // None when the scripts have no such text.
    static std::optional<std::string> Get(const std::string& key);

    // The client's own texts are Chinese; the scripts may know them in another language, by themselves as keys:
    //     Toast(Language::Translate("录音时间过短"))
    static std::string Translate(const std::string& own) { return m_Lang ? Get(own).value_or(own) : own; }

    // Countdowns: seconds; minutes and seconds; hours and minutes; days and hours. The patterns choose the digits.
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
