/*
 * Converts between calendar dates and counts of seconds or milliseconds, with DateTime::epoch as
 * zero except in the short form, which counts from kShortEpoch.
 */
#include "client/common/UnixHelper.h"

#include "engine/core/Errors.h"
#include "engine/math/Numbers.h"

namespace client::Helpers {
namespace {

constexpr int64_t kShortEpoch = 1262275200;

int64_t Rounded(DateTime::Ticks span, int64_t unit) {
    // Doubling the remainder finds ties without fractions: 25'000'000 ticks at 10'000'000 per
    // second tie at 2, which is even and stays; 35'000'000 tie at 3, which is odd and becomes 4.
    int64_t whole = span.count() / unit, twice = span.count() % unit * 2;
    return whole + (twice > unit || (twice == unit && whole % 2 != 0));
}

}  // namespace

double UnixHelper::UnixTimestamp() {
    return std::chrono::duration<double>(DateTime::UtcNow() - DateTime::epoch).count();
}

uint32_t UnixHelper::UnixShortTimestamp() {
    return LowBits<uint32_t>(UnixTimestamp() - kShortEpoch);
}

DateTime UnixHelper::ShortUnixTimeToDateTime(uint32_t shortTimeStamp) {
    return DateTime::Of(2010, 1, 1) + std::chrono::seconds(shortTimeStamp);
}

int64_t UnixHelper::ToUnixTimeSec(DateTime dt) {
    return dt < DateTime::epoch ? -1 : Rounded(dt - DateTime::epoch, 10'000'000);
}

int64_t UnixHelper::ToUnixTime(DateTime dt) {
    return dt < DateTime::epoch ? -1 : Rounded(dt - DateTime::epoch, 10'000);
}

DateTime UnixHelper::ToDateTime(int sec) {
    return DateTime::epoch + std::chrono::seconds(sec);
}

DateTime UnixHelper::ToDateTime(int64_t millSec) {
    static const auto least = std::chrono::floor<std::chrono::milliseconds>(DateTime::Of(1, 1, 1) - DateTime::epoch);
    static const auto most =
        std::chrono::floor<std::chrono::milliseconds>(DateTime::Of(9999, 12, 31) - DateTime::epoch);
    // Checked before the addition, because a millisecond is 10'000 ticks and a huge count could
    // overflow when it is converted.
    if (millSec < least.count() || millSec > most.count())
        throw OutOfRange(fmt::format("{} ms since 1970 lie outside the calendar", millSec));
    return DateTime::epoch + std::chrono::milliseconds(millSec);
}

}  // namespace client::Helpers
