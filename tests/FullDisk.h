// As long as it lives, this process can't write a byte into any file. What it logs meanwhile is lost, since that may go
// to one, too.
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
    FullDisk() {
        signal(SIGXFSZ, SIG_IGN);
        const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
        dup2(nowhere, STDERR_FILENO);
        close(nowhere);
        getrlimit(RLIMIT_FSIZE, &room_);
        const rlimit none{0, room_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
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
