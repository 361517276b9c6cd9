#include "sample/server/Listener.h"

#include <arpa/inet.h>
#include <linux/filter.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/core/StandardStreams.h"

namespace sample {

Connection::~Connection() {
    ::close(handle_);
}

void Connection::NeverWait() {
    const int unread = 1 << 20;  // bytes
    ::setsockopt(handle_, SOL_SOCKET, SO_SNDBUF, &unread, sizeof unread);
    flags_ = MSG_DONTWAIT;
}

void Connection::Break() {
    ::shutdown(handle_, SHUT_RDWR);
}

void Connection::LoseNetwork() {
    sock_filter dropAll{.code = BPF_RET | BPF_K, .jt = 0, .jf = 0, .k = 0};
    const sock_fprog filter{.len = 1, .filter = &dropAll};
    ::setsockopt(handle_, SOL_SOCKET, SO_ATTACH_FILTER, &filter, sizeof filter);
}

std::string Connection::Read(size_t most) {
    std::string bytes(most, '\0');
    ssize_t count = ::recv(handle_, bytes.data(), most, 0);
    if (count <= 0) throw ConnectionLost();
    bytes.resize(size_t(count));
    return bytes;
}

void Connection::Write(std::string_view bytes) {
    while (!bytes.empty()) {
        size_t size = pace_.pieceSize ? std::min(pace_.pieceSize, bytes.size()) : bytes.size();
        if (pace_.cutAfter >= 0) size = std::min(size, size_t(std::max<int64_t>(0, pace_.cutAfter - written_)));
        if (pace_.stallAfter >= 0) size = std::min(size, size_t(std::max<int64_t>(0, pace_.stallAfter - written_)));
        Send(bytes.substr(0, size));
        bytes.remove_prefix(size);
        written_ += int64_t(size);
        if (written_ == pace_.cutAfter) {
            Break();
            throw ConnectionLost();
        }
        if (written_ == pace_.stallAfter) WaitUntilBroken();
        if (pace_.pauseMs) std::this_thread::sleep_for(std::chrono::milliseconds(pace_.pauseMs));
    }
}

void Connection::Send(std::string_view bytes) {
    while (!bytes.empty()) {
        ssize_t count = ::send(handle_, bytes.data(), bytes.size(), MSG_NOSIGNAL | flags_);
        if (count <= 0) {
            Break();
            throw ConnectionLost();
        }
        bytes.remove_prefix(size_t(count));
    }
}

void Connection::WaitUntilBroken() {
    for (;;) Read();
}

Listener::Listener(uint16_t port, Serve serve) : handle_(::socket(AF_INET, SOCK_STREAM, 0)), serve_(std::move(serve)) {
    int yes = 1;
    ::setsockopt(handle_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    if (::bind(handle_, reinterpret_cast<sockaddr*>(&address), size) != 0 || ::listen(handle_, 64) != 0 ||
        ::getsockname(handle_, reinterpret_cast<sockaddr*>(&address), &size) != 0) {
        std::string reason = std::generic_category().message(errno);
        ::close(handle_);
        throw std::runtime_error(fmt::format("can't listen on port {}: {}", port, reason));
    }
    port_ = ntohs(address.sin_port);
    thread_ = std::thread([this] { Accept(); });
}

Listener::~Listener() {
    ::shutdown(handle_, SHUT_RDWR);
    thread_.join();
    BreakConnections();
    for (Served& served : served_) served.thread.join();
    ::close(handle_);
}

void Listener::BreakConnections() {
    std::scoped_lock guard(lock_);
    for (Served& served : served_) served.connection.Break();
}

void Listener::Accept() {
    for (;;) {
        int handle = ::accept(handle_, nullptr, nullptr);
        if (handle < 0 && errno == EINVAL) return;  // the destructor has shut the socket down
        Reap();
        if (handle < 0) {  // too many files are open; connections wait until one is closed
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            continue;
        }
        int yes = 1;
        ::setsockopt(handle, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
        std::scoped_lock guard(lock_);
        Served& served = served_.emplace_back(handle);
        try {
            served.thread = std::thread([this, &served] { Run(served); });
        } catch (const std::system_error&) {  // too many threads are running
            served_.pop_back();               // closes the connection
        }
    }
}

void Listener::Run(Served& served) {
    try {
        serve_(served.connection);
    } catch (const ConnectionLost&) {
    } catch (const std::exception& e) {
        engine::PrintError(fmt::format("sample server: {}\n", e.what()));
    }
    served.connection.Break();
    std::scoped_lock guard(lock_);
    served.over = true;
}

// Joins the threads of connections that have ended.
void Listener::Reap() {
    std::list<Served> ended;
    {
        std::scoped_lock guard(lock_);
        for (auto i = served_.begin(); i != served_.end();) {
            auto next = std::next(i);
            if (i->over) ended.splice(ended.end(), served_, i);
            i = next;
        }
    }
    for (Served& served : ended) served.thread.join();
}

}  // namespace sample
