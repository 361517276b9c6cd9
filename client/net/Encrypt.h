// The key of one connection, made from the salts that both sides send, and the mixing of frame headers with it.
#pragma once

#include "client/net/Utils.h"

namespace client {

class Encrypt {
public:
    // Added to the mixed salts; must equal the server's.
    static inline int32_t keyAddend = 20210607;

    void SetSelfSalt(int32_t salt);  // 0 changes nothing
    // Makes the key, with a random own salt when there is none yet.
    void SetTargetSalt(int32_t salt);

    int32_t GetSelfSalt() const { return _mNSelfSalt; }
    int32_t GetKey() const { return _mNKey; }
    uint32_t GetKeyCRC() const { return Utils::CRC16Calc(_mSKeybuff); }
    bool IsKeyCrcCorrect(uint16_t crc) const { return crc == GetKeyCRC(); }

    // Mixes bytes `start` to `start + count - 1` with the key; twice gives them back. False without a key.
    bool EncodeRange(std::span<uint8_t> bytes, size_t start, size_t count) const;

private:
    static int32_t GenSalt();
    void GenKey();
    bool HasKey() const { return _mNSelfSalt && _mNTargetSalt; }

    int32_t _mNSelfSalt = 0, _mNTargetSalt = 0, _mNKey = 0;
    std::array<uint8_t, 4> _mSKeybuff{};
};

}  // namespace client
