// Time stamps as server and stored files count them.
#pragma once

#include "client/Common.h"
#include "engine/text/DateTime.h"

namespace client::Helpers {

class UnixHelper {
public:
    // Seconds since 1970, UTC.
    static double UnixTimestamp();

    // Short stamps count from 2009-12-31 16:00 UTC, yet read back as seconds since 2010-01-01 00:00: the result is the
    // clock of the servers, eight hours ahead of UTC.
    static uint32_t UnixShortTimestamp();
    static DateTime ShortUnixTimeToDateTime(uint32_t shortTimeStamp);

    // Rounded, halves to even; -1 before 1970.
    static int64_t ToUnixTimeSec(DateTime dt);
    static int64_t ToUnixTime(DateTime dt);  // milliseconds
    static DateTime ToDateTime(int sec);
    static DateTime ToDateTime(int64_t millSec);
};

}  // namespace client::Helpers
