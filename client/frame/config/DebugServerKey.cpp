/*
 * Holds the key in memory and checks a server's answer against the HMAC-SHA256 of the question
 * under that key.
 */
#include "client/frame/config/DebugServerKey.h"

#include "client/frame/config/PropertiesReader.h"
#include "engine/core/Log.h"
#include "engine/files/Checksum.h"

namespace client {

void DebugServerKey::TakeFrom(PropertiesReader& shippedConfiguration) {
    constexpr std::string_view name = "debug.serverKey";
    // Has to come before RemoveKey, which takes the value away.
    key_ = shippedConfiguration.GetString(name).value_or("");
    shippedConfiguration.RemoveKey(name);
    if (!key_.empty() && !exists()) LogWarning("{} is shorter than {} characters and is ignored", name, shortest);
}

bool DebugServerKey::IsAnswer(std::string_view question, std::string_view answer) {
    if (!exists()) return false;
    const std::string right = HmacSha256(key_, question);
    unsigned different = right.size() != answer.size();
    // Collects differences without leaving the loop early. A shorter answer is padded with zeros,
    // and the length check above still rejects it.
    for (size_t i = 0; i < right.size(); ++i) different |= unsigned(right[i] ^ (i < answer.size() ? answer[i] : '\0'));
    return different == 0;
}

}  // namespace client
