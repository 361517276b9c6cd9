// Formats dates for lists that show the same ones in every frame: results are cached for a second.
//
//     DateTimeFormatterUtils::Initialize({"HH:mm:ss", "yyyy-MM-dd"});
//     label.SetText(DateTimeFormatterUtils::Format(0, hour, minute, second));
#pragma once

#include "client/Common.h"
#include "engine/text/DateTime.h"

namespace client {

class DateTimeFormatter {
public:
    explicit DateTimeFormatter(std::vector<std::string> formats = {});
    // Returns the date as text, which is valid until the next call. Throws if the date doesn't exist or the format is
    // unknown.
    const std::string& Format(int formatIndex, int year, int month, int day, int hour, int minute, int second);

private:
    struct TimeStringCache {
        std::map<DateTime, std::string> texts;
        int timeStamp = 0;  // the second of real time in which the cache was last cleared
    };
    std::vector<std::string> m_Formats;
    std::vector<TimeStringCache> m_TimeStringCache;
};

class DateTimeFormatterUtils {
public:
    static void Initialize(std::vector<std::string> input);
    static const std::string& Format(int formatIndex, int year, int month, int day, int hour, int minute, int second);
    static const std::string& Format(int formatIndex, int hour, int minute, int second);

private:
    static DateTimeFormatter s_ServerDateTimeStringCache;
};

}  // namespace client
