// The key of one connection, derived from the salts of both sides, and the XOR-style scrambling of frame headers with
// it.
#pragma once

#include "client/net/Utils.h"

namespace client {

class Encrypt {
public:
    // Added to the combined salts. Must equal the server's value.
    static inline int32_t keyAddend = 20210607;

    void SetSelfSalt(int32_t salt);  // sets the client's own salt; 0 is ignored
    // Sets the server's salt and derives the key from both salts. If the client's own salt hasn't been set, a random
    // one is chosen first.
    void SetTargetSalt(int32_t salt);

    int32_t GetSelfSalt() const { return _mNSelfSalt; }
    int32_t GetKey() const { return _mNKey; }
    uint32_t GetKeyCRC() const { return Utils::CRC16Calc(_mSKeybuff); }
    bool IsKeyCrcCorrect(uint16_t crc) const { return crc == GetKeyCRC(); }

    // Scrambles the bytes from `start` to `start + count - 1` with the key; a second call restores them. Returns false
    // if there is no key yet.
    bool EncodeRange(std::span<uint8_t> bytes, size_t start, size_t count) const;

private:
    static int32_t GenSalt();
    void GenKey();
    bool HasKey() const { return _mNSelfSalt && _mNTargetSalt; }

    int32_t _mNSelfSalt = 0, _mNTargetSalt = 0, _mNKey = 0;
    std::array<uint8_t, 4> _mSKeybuff{};
};

}  // namespace client
