#include "engine/platform/DeviceInfo.h"

#include <malloc.h>
#include <sys/utsname.h>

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

}  // namespace

void DeviceInfo::Detect() {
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
