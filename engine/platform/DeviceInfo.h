// What the program can learn about the device it runs on, and the few things it can do to it. `Detect` fills in what
// this machine tells; the window and the system's notices keep the rest current; tests set what they need.
#pragma once

#include "engine/Common.h"

namespace engine {

enum class NetworkReachability { NotReachable = 0, ViaCarrier = 1, ViaLocalNetwork = 2 };
BOOST_DESCRIBE_ENUM(NetworkReachability, NotReachable, ViaCarrier, ViaLocalNetwork)

enum class BatteryStatus { Unknown = 0, Charging = 1, Discharging = 2, NotCharging = 3, Full = 4 };
BOOST_DESCRIBE_ENUM(BatteryStatus, Unknown, Charging, Discharging, NotCharging, Full)

enum class ScreenOrientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4 };
BOOST_DESCRIBE_ENUM(ScreenOrientation, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight)

struct DeviceInfo {
    static inline std::string uniqueIdentifier, model = "PC", name, operatingSystem, graphicsDeviceName;
    static inline int processorFrequency = 0;  // MHz
    static inline int systemMemorySize = 0;    // MB
    static inline NetworkReachability reachability = NetworkReachability::ViaLocalNetwork;
    static inline float batteryLevel = -1;  // 0 to 1, -1 when there is none
    static inline BatteryStatus batteryStatus = BatteryStatus::Unknown;
    static inline float brightness = 1;    // 0 to 1
    static inline float dotsPerInch = 96;  // of the screen; 96 where nobody knows
    static inline ScreenOrientation orientation = ScreenOrientation::LandscapeLeft;
    // The program's own until a window joins it with the system's.
    static inline std::string clipboard;
    static inline std::function<void(const std::string&)> setSystemClipboard;
    static inline std::function<std::string()> readSystemClipboard;

    static void SetClipboard(const std::string& text) {
        clipboard = text;
        if (setSystemClipboard) setSystemClipboard(text);
    }
    // For who pastes, and only then: the system asks the program that has copied, which may be busy.
    static const std::string& ReadClipboard() {
        if (readSystemClipboard) clipboard = readSystemClipboard();
        return clipboard;
    }
    static void Detect();
    // Only what may change any moment: asked again and again, since no system notice tells.
    static void DetectChanges();
    static const double secondsBetweenLooks;  // WifiOrMobileData.cpp
    static void DetectNetwork();              // WifiOrMobileData.cpp

    // Of this program, in bytes: what it uses, and what it has taken from the system for that.
    struct Memory {
        size_t allocated, reserved;
    };
    static Memory memory();

    BOOST_DESCRIBE_CLASS(DeviceInfo, (),
                         (model, name, operatingSystem, graphicsDeviceName, processorFrequency, systemMemorySize,
                          reachability, batteryLevel, batteryStatus, brightness, dotsPerInch, orientation),
                         (), ())
};

}  // namespace engine
