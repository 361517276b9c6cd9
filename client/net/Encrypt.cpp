#include "client/net/Encrypt.h"

namespace client {

void Encrypt::SetSelfSalt(int32_t salt) {
    if (salt != 0) _mNSelfSalt = salt;
}

void Encrypt::SetTargetSalt(int32_t salt) {
    _mNTargetSalt = salt;
    if (_mNSelfSalt == 0) _mNSelfSalt = GenSalt();
    GenKey();
}

int32_t Encrypt::GenSalt() {
    for (;;)
        if (int32_t salt = Utils::Wrand(Utils::ConvertDateTimeInt(std::chrono::system_clock::now()))) return salt;
}

void Encrypt::GenKey() {
    if (!HasKey()) return;
    _mNKey = int32_t(uint32_t(_mNSelfSalt ^ _mNTargetSalt) + uint32_t(keyAddend));
    std::memcpy(_mSKeybuff.data(), &_mNKey, 4);
}

bool Encrypt::EncodeRange(std::span<uint8_t> bytes, size_t start, size_t count) const {
    if (!HasKey()) return false;
    for (size_t i = start; i < start + count; ++i) bytes[i] ^= _mSKeybuff[i % 4];
    return true;
}

}  // namespace client
