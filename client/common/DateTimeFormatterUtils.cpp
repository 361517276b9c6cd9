#include "client/common/DateTimeFormatterUtils.h"

#include "engine/core/Lists.h"
#include "engine/core/Time.h"

namespace client {

DateTimeFormatter DateTimeFormatterUtils::s_ServerDateTimeStringCache;

DateTimeFormatter::DateTimeFormatter(std::vector<std::string> formats)
    : m_Formats(std::move(formats)), m_TimeStringCache(m_Formats.size()) {}

const std::string& DateTimeFormatter::Format(int formatIndex, int year, int month, int day, int hour, int minute,
                                             int second) {
    DateTime time = DateTime::Of(year, month, day, hour, minute, second);
    const std::string& format = At(m_Formats, formatIndex);
    TimeStringCache& cache = m_TimeStringCache[formatIndex];
    if (auto known = cache.texts.find(time); known != cache.texts.end()) return known->second;
    if (int now = static_cast<int>(Time::realTime()); now > cache.timeStamp) {
        cache.texts.clear();
        cache.timeStamp = now;
    }
    return cache.texts[time] = time.Text(format);
}

void DateTimeFormatterUtils::Initialize(std::vector<std::string> input) {
    s_ServerDateTimeStringCache = DateTimeFormatter(std::move(input));
}

const std::string& DateTimeFormatterUtils::Format(int formatIndex, int year, int month, int day, int hour, int minute,
                                                  int second) {
    return s_ServerDateTimeStringCache.Format(formatIndex, year, month, day, hour, minute, second);
}

const std::string& DateTimeFormatterUtils::Format(int formatIndex, int hour, int minute, int second) {
    return Format(formatIndex, 1970, 1, 1, hour, minute, second);
}

}  // namespace client
