// Checksums, random numbers and small conversions of the game protocol.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

class Utils {
public:
    static uint16_t CRC16Calc(ByteView bytes);  // CRC-16/KERMIT

    // A random number below `max` in size, with any sign; 0 for any number at all. Any thread.
    static int32_t Wrand(int32_t max);

    static int32_t ConvertDateTimeInt(std::chrono::system_clock::time_point time);  // seconds since 1970
    static uint64_t ToUlong(uint32_t low, uint32_t high) { return uint64_t(high) << 32 | low; }

private:
    static uint64_t WELLRNG512();
};

}  // namespace client
