// Information about the device that the program runs on, and the few things that the program can change there. `Detect`
// fills in what the system reports; the window and system events keep the rest up to date; tests set what they need.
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
    static inline float batteryLevel = -1;  // 0 to 1; -1 without a battery
    static inline BatteryStatus batteryStatus = BatteryStatus::Unknown;
    static inline float brightness = 1;    // 0 to 1
    static inline float dotsPerInch = 96;  // resolution of the screen; 96 if unknown
    static inline ScreenOrientation orientation = ScreenOrientation::LandscapeLeft;
    // The program's own clipboard, until a window connects it with the system's.
    static inline std::string clipboard;
    static inline std::function<void(const std::string&)> setSystemClipboard;
    static inline std::function<std::string()> readSystemClipboard;

    static void SetClipboard(const std::string& text) {
        clipboard = text;
        if (setSystemClipboard) setSystemClipboard(text);
    }
    // Returns the text in the system's clipboard. Only to be called when the user pastes: the system requests the text
    // from the program that has copied it, and waits if that program is busy.
    static const std::string& ReadClipboard() {
        if (readSystemClipboard) clipboard = readSystemClipboard();
        return clipboard;
    }
    static void Detect();
    // Detects only what may change at any moment. Called repeatedly, since no system event reports these changes.
    static void DetectChanges();
    static const double secondsBetweenLooks;  // the time between two calls of DetectChanges
    // detects whether the device is online, and how; defined in WifiOrMobileData.cpp
    static void DetectNetwork();

    // The memory of this program, in bytes: what it uses, and what it has reserved from the system for that.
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
