// The secret that a developer's debug server has to know before the client's console connects to it. It is read from
// the shipped configuration ("debug.serverKey"), never from the writable folder. The class deliberately has no
// BOOST_DESCRIBE_CLASS, since scripts could then read the key.
//
//     if (!DebugServerKey::exists()) return;          // without a key, the console doesn't connect
//     Send(question);  isServer = DebugServerKey::IsAnswer(question, received);
#pragma once

#include "client/Common.h"

namespace client {

class PropertiesReader;

class DebugServerKey {
public:
    static constexpr size_t shortest = 32;

    // Reads the key and removes it from the configuration, so that it is neither logged nor readable there.
    static void TakeFrom(PropertiesReader& shippedConfiguration);
    static void Forget() { key_.clear(); }
    static bool exists() { return key_.size() >= shortest; }

    // Returns whether the server's answer proves that it knows the key. Takes the same time for all wrong answers of
    // the right length, so that the key can't be found by measuring.
    static bool IsAnswer(std::string_view question, std::string_view answer);

private:
    static inline std::string key_;
};

}  // namespace client
