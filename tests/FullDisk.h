// While this object lives, the process can't write anything into a file, or at most `room` bytes into each. Log output
// is lost meanwhile, since it may go to a file, too.
//
//     const FullDisk full;
//     EXPECT_THROW(WriteAtomically(path, text), FileError);
#pragma once

#include <fcntl.h>
#include <signal.h>
#include <sys/resource.h>
#include <unistd.h>

class FullDisk {
public:
    explicit FullDisk(rlim_t room = 0) {
        signal(SIGXFSZ, SIG_IGN);
        const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
        dup2(nowhere, STDERR_FILENO);
        close(nowhere);
        getrlimit(RLIMIT_FSIZE, &room_);
        const rlimit left{room, room_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &left);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &room_);
        dup2(errors_, STDERR_FILENO);
        close(errors_);
    }
    FullDisk(const FullDisk&) = delete;

private:
    const int errors_ = dup(STDERR_FILENO);
    rlimit room_;
};
