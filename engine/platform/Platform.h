// What the program runs on and where it may keep its files. The program fills this in at its very start; tests set what
// they need.
#pragma once

#include "engine/Common.h"

namespace engine {

enum class PlatformKind { WindowsPlayer, OSXPlayer, IPhonePlayer, Android, WebGLPlayer };
BOOST_DESCRIBE_ENUM(PlatformKind, WindowsPlayer, OSXPlayer, IPhonePlayer, Android, WebGLPlayer)

struct Platform {
    // A Linux build reports itself as a Windows player, whose bundles it uses.
    static inline PlatformKind kind = PlatformKind::WindowsPlayer;
    static bool isMobile() { return kind == PlatformKind::Android || kind == PlatformKind::IPhonePlayer; }
    static inline std::string shippedFiles = "shipped";     // read-only, came with the program
    static inline std::string persistentData = "userdata";  // the client's own: scripts may empty it
    static inline std::string applicationId = "client";
};

}  // namespace engine
