#include "client/debug/console/ServerCheck.h"

#include <random>

#include "client/frame/config/DebugServerKey.h"
#include "engine/core/Time.h"
#include "engine/files/Checksum.h"

namespace client {

void ServerCheck::Begin(const std::string& address) {
    std::random_device chance;
    std::array<uint32_t, 8> bytes;
    for (uint32_t& each : bytes) each = chance();
    const std::string fresh = ToHex({reinterpret_cast<const uint8_t*>(bytes.data()), sizeof bytes});
    question_ = fmt::format("{}{} {}", mark, fresh, address);
    asked_ = Time::realTime();
    state_ = State::Asked;
}

void ServerCheck::Hear(std::string_view text) {
    if (state_ != State::Asked || !text.starts_with(mark)) return;
    const bool isRight = DebugServerKey::IsAnswer(question_, text.substr(mark.size()));
    state_ = isRight ? State::Passed : State::Failed;
}

void ServerCheck::Wait() {
    if (state_ == State::Asked && Time::realTime() - asked_ > patience) state_ = State::Failed;
}

}  // namespace client
