#include "engine/core/StandardStreams.h"

#include <fcntl.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>

namespace engine {

void OutliveReaders() {
    std::signal(SIGPIPE, SIG_IGN);
    int lowestFree;
    do lowestFree = open("/dev/null", O_RDWR);
    while (lowestFree >= 0 && lowestFree <= STDERR_FILENO);
    if (lowestFree >= 0) close(lowestFree);
}

void PrintError(std::string_view text) {
    std::fwrite(text.data(), 1, text.size(), stderr);
}

}  // namespace engine
