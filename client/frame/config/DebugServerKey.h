// The secret by which a developer's debug server proves itself. It comes with the program ("debug.serverKey"), never
// from the writable folder, and has no description: scripts reach every described member.
//
//     if (!DebugServerKey::exists()) return;          // then the console connects nowhere
//     Send(question);  isServer = DebugServerKey::IsAnswer(question, received);
#pragma once

#include "client/Common.h"

namespace client {

class PropertiesReader;

class DebugServerKey {
public:
    static constexpr size_t shortest = 32;

    // Takes it out of the configuration, so that nobody logs or reads it there.
    static void TakeFrom(PropertiesReader& shippedConfiguration);
    static void Forget() { key_.clear(); }
    static bool exists() { return key_.size() >= shortest; }

    // Takes the same time for any wrong answer.
    static bool IsAnswer(std::string_view question, std::string_view answer);

private:
    static inline std::string key_;
};

}  // namespace client
