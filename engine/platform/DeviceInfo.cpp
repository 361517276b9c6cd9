#include "engine/platform/DeviceInfo.h"

#include <ifaddrs.h>
#include <malloc.h>
#include <net/if.h>
#include <sys/utsname.h>

#include <filesystem>
#include <fstream>

#include "engine/files/Checksum.h"
#include "engine/platform/Platform.h"
#include "engine/text/Text.h"

namespace engine {
namespace {

// The number behind "key:" in one of the system's tables.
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

bool IsCarriers(std::string_view interface) {
    for (std::string_view start : {"wwan", "ppp", "rmnet", "ccmni"})
        if (interface.starts_with(start)) return true;
    return false;
}

// The device's own, not that of a mouse.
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

void DetectNetwork() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return;
    NetworkReachability best = NetworkReachability::NotReachable;
    for (const ifaddrs* each = all; each; each = each->ifa_next) {
        const bool isAddress =
            each->ifa_addr && (each->ifa_addr->sa_family == AF_INET || each->ifa_addr->sa_family == AF_INET6);
        if (!isAddress || !(each->ifa_flags & IFF_RUNNING) || (each->ifa_flags & IFF_LOOPBACK)) continue;
        best = std::max(
            best, IsCarriers(each->ifa_name) ? NetworkReachability::ViaCarrier : NetworkReachability::ViaLocalNetwork);
    }
    freeifaddrs(all);
    DeviceInfo::reachability = best;
}

}  // namespace

void DeviceInfo::DetectChanges() {
    DetectNetwork();
    DetectBattery();
}

void DeviceInfo::Detect() {
    DetectChanges();
    systemMemorySize = int(ReadNumber("/proc/meminfo", "MemTotal") / 1024);
    processorFrequency = int(ReadNumber("/proc/cpuinfo", "cpu MHz"));
    if (std::string product = ReadLine("/sys/class/dmi/id/product_name"); !product.empty()) model = product;
    if (utsname system; uname(&system) == 0) {
        operatingSystem = fmt::format("{} {}", system.sysname, system.release);
        name = system.nodename;
    }
    // The machine's own number stays private.
    uniqueIdentifier = Md5(Platform::applicationId + ReadLine("/etc/machine-id"));
}

DeviceInfo::Memory DeviceInfo::memory() {
    const struct mallinfo2 heap = mallinfo2();
    return {heap.uordblks + heap.hblkhd, heap.arena + heap.hblkhd};
}

}  // namespace engine
