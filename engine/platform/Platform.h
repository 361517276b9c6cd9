// The platform that the program runs on, and where it may keep its files. The program sets these values at its very
// start; tests set what they need.
#pragma once

#include "engine/Common.h"

namespace engine {

enum class PlatformKind { WindowsPlayer, OSXPlayer, IPhonePlayer, Android, WebGLPlayer };
BOOST_DESCRIBE_ENUM(PlatformKind, WindowsPlayer, OSXPlayer, IPhonePlayer, Android, WebGLPlayer)

struct Platform {
    // A Linux build reports itself as a Windows player, since it uses the same bundles.
    static inline PlatformKind kind = PlatformKind::WindowsPlayer;
    static bool isMobile() { return kind == PlatformKind::Android || kind == PlatformKind::IPhonePlayer; }
    static inline std::string shippedFiles = "shipped";  // read-only, delivered with the program
    // folder for the files that the client writes; scripts may delete them
    static inline std::string persistentData = "userdata";
    static inline std::string applicationId = "client";
};

}  // namespace engine
