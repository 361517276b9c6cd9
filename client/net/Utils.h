// Checksums, random numbers and small conversions of the game protocol.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

class Utils {
public:
    static uint16_t CRC16Calc(ByteView bytes);  // CRC-16/KERMIT

    // Returns a random number whose absolute value is below `max`; with 0, any number. Thread-safe.
    static int32_t Wrand(int32_t max);

    static int32_t ConvertDateTimeInt(std::chrono::system_clock::time_point time);  // Unix time in seconds
    static uint64_t ToUlong(uint32_t low, uint32_t high) { return uint64_t(high) << 32 | low; }

private:
    static uint64_t WELLRNG512();
};

}  // namespace client
