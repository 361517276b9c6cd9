// Timestamps as the server and stored files count them.
#pragma once

#include "client/Common.h"
#include "engine/text/DateTime.h"

namespace client::Helpers {

class UnixHelper {
public:
    // Seconds since 1970, in UTC.
    static double UnixTimestamp();

    // Seconds since 2009-12-31 16:00 UTC, which is the start of 2010 in the servers' time zone (UTC+8).
    // ShortUnixTimeToDateTime converts them to the servers' local time.
    static uint32_t UnixShortTimestamp();
    static DateTime ShortUnixTimeToDateTime(uint32_t shortTimeStamp);

    // Return the time from 1970 to `dt`, in seconds (ToUnixTimeSec) or milliseconds (ToUnixTime), rounded half to even.
    // Return -1 for dates before 1970.
    static int64_t ToUnixTimeSec(DateTime dt);
    static int64_t ToUnixTime(DateTime dt);
    static DateTime ToDateTime(int sec);
    static DateTime ToDateTime(int64_t millSec);
};

}  // namespace client::Helpers
