// Detects how the device is online: by Wi-Fi or a cable, by mobile data, or not at all. This is recognized by the names
// of the network interfaces, which are checked repeatedly.
#include <ifaddrs.h>
#include <net/if.h>

#include "engine/platform/DeviceInfo.h"

namespace engine {

const double DeviceInfo::secondsBetweenLooks = 2;  // the longest delay until a change is noticed

static bool IsCarriers(std::string_view interface) {
    for (std::string_view start : {"wwan", "ppp", "rmnet", "ccmni"})
        if (interface.starts_with(start)) return true;
    return false;
}

void DeviceInfo::DetectNetwork() {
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
    reachability = best;
}

}  // namespace engine
