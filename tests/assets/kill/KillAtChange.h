// Runs work in a separate process and kills it right after its nth change to the files below a folder:
//
//     for (int n = 1; !KillAtChange(folder, n, work).finished; ++n) LookAt(folder);
//
// The caller must not have started threads.
#pragma once

#include <fcntl.h>
#include <signal.h>
#include <sys/ptrace.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/Common.h"

struct KillOutcome {
    bool finished = false;  // The process ended by itself and returned `result`.
    int result = -1;
};

class FileChanges {
public:
    FileChanges(pid_t process, const std::filesystem::path& folder) : process_(process), folder_(folder.string()) {}

    // Called whenever a thread stops at a system call. Returns whether the call has just changed a file below the
    // folder.
    bool Notice(pid_t thread) {
        __ptrace_syscall_info info{};
        ptrace(PTRACE_GET_SYSCALL_INFO, thread, reinterpret_cast<void*>(sizeof info), &info);
        if (info.op == PTRACE_SYSCALL_INFO_ENTRY) {
            calls_[thread] = {info.entry.nr, {info.entry.args[0], info.entry.args[2]}};
            return false;
        }
        if (info.op != PTRACE_SYSCALL_INFO_EXIT || info.exit.is_error) return false;
        const Call& call = calls_[thread];
        switch (call.number) {
            case SYS_write:
            case SYS_writev:
            case SYS_pwrite64:
            case SYS_ftruncate:
                return IsInside(call.arguments[0]);
            case SYS_openat:
                return (call.arguments[1] & (O_CREAT | O_TRUNC)) && IsInside(uint64_t(info.exit.rval));
            case SYS_renameat2:
            case SYS_renameat:
            case SYS_unlinkat:
            case SYS_mkdirat:
                return true;
#ifdef SYS_rename
            case SYS_rename:
            case SYS_unlink:
            case SYS_mkdir:
                return true;
#endif
            default:
                return false;
        }
    }

private:
    struct Call {
        uint64_t number = 0;
        std::array<uint64_t, 2> arguments{};  // the system call's first and third argument
    };
    bool IsInside(uint64_t file) const {
        std::error_code error;
        auto path = std::filesystem::read_symlink(fmt::format("/proc/{}/fd/{}", process_, file), error);
        return path.string().starts_with(folder_);
    }

    pid_t process_;
    std::string folder_;
    std::map<pid_t, Call> calls_;
};

inline KillOutcome KillAtChange(const std::filesystem::path& folder, int n, const std::function<int()>& work) {
    void* none = nullptr;
    pid_t process = fork();
    if (process == 0) {
        ptrace(PTRACE_TRACEME, 0, none, none);
        raise(SIGSTOP);
        _exit(work());
    }
    int status = 0;
    waitpid(process, &status, 0);
    intptr_t options = PTRACE_O_EXITKILL | PTRACE_O_TRACESYSGOOD | PTRACE_O_TRACECLONE;
    if (ptrace(PTRACE_SETOPTIONS, process, none, reinterpret_cast<void*>(options)) != 0)
        throw std::runtime_error("this system lets no process be watched");
    FileChanges changes(process, folder);
    for (pid_t thread = process;;) {
        int signal = 0;
        if (WIFSTOPPED(status)) {
            bool isCall = WSTOPSIG(status) == (SIGTRAP | 0x80), isEvent = status >> 16 != 0;
            if (isCall && changes.Notice(thread) && --n == 0) {
                kill(process, SIGKILL);
                while (waitpid(-1, &status, __WALL) != process || WIFSTOPPED(status)) {
                }
                return {};
            }
            if (!isCall && !isEvent && WSTOPSIG(status) != SIGSTOP) signal = WSTOPSIG(status);
            ptrace(PTRACE_SYSCALL, thread, none, reinterpret_cast<void*>(intptr_t(signal)));
        } else if (thread == process) {
            return {true, WIFEXITED(status) ? WEXITSTATUS(status) : -1};
        }
        thread = waitpid(-1, &status, __WALL);
    }
}
