// While this object lives, nothing can be written to standard error, as if the disk with the log were full.
#pragma once

#include <fcntl.h>
#include <unistd.h>

class FullErrors {
public:
    FullErrors() {
        const int full = open("/dev/full", O_WRONLY | O_CLOEXEC);
        dup2(full, STDERR_FILENO);
        close(full);
    }
    ~FullErrors() {
        dup2(errors_, STDERR_FILENO);
        close(errors_);
    }
    FullErrors(const FullErrors&) = delete;

private:
    const int errors_ = dup(STDERR_FILENO);
};
