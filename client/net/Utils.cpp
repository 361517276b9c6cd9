#include "client/net/Utils.h"

namespace client {
namespace {

constexpr std::array<uint16_t, 256> MakeCrcTable() {
    std::array<uint16_t, 256> table{};
    for (unsigned i = 0; i < 256; ++i) {
        unsigned value = i;
        for (int bit = 0; bit < 8; ++bit) value = value & 1 ? (value >> 1) ^ 0x8408 : value >> 1;
        table[i] = uint16_t(value);
    }
    return table;
}

constexpr std::array<uint16_t, 256> crcTable = MakeCrcTable();

std::mutex stateLock;
uint64_t state[16] = {0x6c078965, 0x9908b0df, 0x3c6ef372, 0xa54ff53a, 0x510e527f, 0x9b05688c, 0x1f83d9ab, 0x5be0cd19,
                      0x428a2f98, 0x71374491, 0xb5c0fbcf, 0xe9b5dba5, 0x3956c25b, 0x59f111f1, 0x923f82a4, 0xab1c5ed5};
unsigned place = 0;

}  // namespace

uint16_t Utils::CRC16Calc(ByteView bytes) {
    uint16_t crc = 0;
    for (uint8_t byte : bytes) crc = uint16_t((crc >> 8) ^ crcTable[(crc ^ byte) & 255]);
    return crc;
}

uint64_t Utils::WELLRNG512() {
    uint64_t a = state[place], c = state[(place + 13) & 15];
    uint64_t b = a ^ c ^ (a << 16) ^ (c << 15);
    c = state[(place + 9) & 15];
    c ^= c >> 11;
    a = state[place] = b ^ c;
    uint64_t d = a ^ ((a << 5) & 0xDA442D20ull);
    place = (place + 15) & 15;
    a = state[place];
    return state[place] = a ^ b ^ d ^ (a << 2) ^ (b << 18) ^ (c << 28);
}

int32_t Utils::Wrand(int32_t max) {
    std::scoped_lock guard(stateLock);
    auto value = int32_t(uint32_t(WELLRNG512()));
    return max == 0 ? value : max == -1 ? 0 : value % max;
}

int32_t Utils::ConvertDateTimeInt(std::chrono::system_clock::time_point time) {
    return int32_t(std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count());
}

}  // namespace client
