// As long as it lives, this process can't write a byte into any file, or no more than `room` into each. What it logs
// meanwhile is lost, since that may go to one, too.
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
