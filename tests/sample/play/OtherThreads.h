// Waits for the process's other threads, such as those for sockets, files and servers. If each frame does this, their
// results come in the same frame in every run.
//
//     OtherThreads::LetFinish();
#pragma once

#include <dirent.h>
#include <fcntl.h>
#include <unistd.h>

#include <thread>

#include "engine/Common.h"

namespace client {

class OtherThreads {
public:
    // Returns once every other thread waits for something, as the system reports it. Gives up after a while if one
    // hangs in its work.
    static void LetFinish() {
        using namespace std::chrono;
        const auto enough = steady_clock::now() + seconds(2);
        while (!AllWait() && steady_clock::now() < enough) std::this_thread::sleep_for(microseconds(50));
    }

private:
    static bool AllWait() {
        const std::unique_ptr<DIR, int (*)(DIR*)> threads(opendir("/proc/self/task"), &closedir);
        while (const dirent* each = readdir(threads.get()))
            if (each->d_name[0] != '.' && std::atoi(each->d_name) != gettid() && Works(each->d_name)) return false;
        return true;
    }
    // Returns whether the thread is working. The system's file about it begins with "17 (name) S" while it sleeps, and
    // can't be read any more once it has ended.
    static bool Works(const char* thread) {
        const int file = open(fmt::format("/proc/self/task/{}/stat", thread).c_str(), O_RDONLY | O_CLOEXEC);
        if (file < 0) return false;
        char text[64];
        const ssize_t count = read(file, text, sizeof text);
        close(file);
        const std::string_view state(text, size_t(std::max<ssize_t>(count, 0)));
        const size_t name = state.rfind(") ");
        return name != std::string_view::npos && name + 2 < state.size() && std::strchr("RD", state[name + 2]);
    }
};

}  // namespace client
