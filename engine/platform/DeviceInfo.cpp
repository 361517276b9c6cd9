#include "engine/platform/DeviceInfo.h"

#include <malloc.h>
#include <sys/utsname.h>

#include <filesystem>
#include <fstream>

#include "engine/files/Checksum.h"
#include "engine/platform/Platform.h"
#include "engine/text/Text.h"

namespace engine {
namespace {

// Returns the number behind "key:" in a system table, such as /proc/meminfo.
double ReadNumber(const char* table, std::string_view key) {
    std::ifstream lines(table);
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(key)) return std::strtod(line.c_str() + line.find(':') + 1, nullptr);
    return 0;
}

std::string ReadLine(const char* file) {
    std::string line;
    std::getline(std::ifstream(file) >> std::ws, line);
    return line;
}

// Returns the processor's frequency in MHz, or 0 if it is unknown. On ARM, /proc/cpuinfo doesn't contain it; then the
// result is the highest frequency that any core can reach.
int DetectFrequency() {
    if (const double stated = ReadNumber("/proc/cpuinfo", "cpu MHz"); stated > 0) return int(stated);
    int kilohertz = 0;
    std::error_code none;
    for (const auto& cores : std::filesystem::directory_iterator("/sys/devices/system/cpu/cpufreq", none))
        kilohertz = std::max(kilohertz, std::atoi(ReadLine((cores.path() / "cpuinfo_max_freq").c_str()).c_str()));
    return kilohertz / 1000;
}

// Returns the device's model, or an empty text if it is unknown. Desktops state it in their DMI data, boards and phones
// in the device tree.
std::string DetectModel() {
    const std::string product = ReadLine("/sys/class/dmi/id/product_name");
    // the device tree's text ends with a zero byte
    return product.empty() ? ReadLine("/proc/device-tree/model").c_str() : product;
}

// Reads the state of the device's own battery, not that of a mouse.
void DetectBattery() {
    constexpr std::pair<std::string_view, BatteryStatus> names[] = {{"Charging", BatteryStatus::Charging},
                                                                    {"Discharging", BatteryStatus::Discharging},
                                                                    {"Not charging", BatteryStatus::NotCharging},
                                                                    {"Full", BatteryStatus::Full}};
    std::error_code none;
    for (const auto& supply : std::filesystem::directory_iterator("/sys/class/power_supply", none)) {
        const auto read = [&](const char* file) { return ReadLine((supply.path() / file).c_str()); };
        const std::string percent = read("capacity"), status = read("status");
        if (read("type") != "Battery" || read("scope") == "Device" || percent.empty()) continue;
        DeviceInfo::batteryLevel = std::strtof(percent.c_str(), nullptr) / 100;
        for (auto [name, value] : names)
            if (status == name) DeviceInfo::batteryStatus = value;
    }
}

}  // namespace

void DeviceInfo::DetectChanges() {
    DetectNetwork();
    DetectBattery();
}

void DeviceInfo::Detect() {
    DetectChanges();
    systemMemorySize = int(ReadNumber("/proc/meminfo", "MemTotal") / 1024);
    processorFrequency = DetectFrequency();
    if (const std::string found = DetectModel(); !found.empty()) model = found;
    if (utsname system; uname(&system) == 0) {
        operatingSystem = fmt::format("{} {}", system.sysname, system.release);
        name = system.nodename;
    }
    // The machine's own id must stay private, so only a hash of it is used.
    uniqueIdentifier = Md5(Platform::applicationId + ReadLine("/etc/machine-id"));
}

DeviceInfo::Memory DeviceInfo::memory() {
    const struct mallinfo2 heap = mallinfo2();
    return {heap.uordblks + heap.hblkhd, heap.arena + heap.hblkhd};
}

}  // namespace engine
