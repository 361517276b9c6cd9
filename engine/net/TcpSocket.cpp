#include "engine/net/TcpSocket.h"

#include <netinet/tcp.h>
#include <poll.h>

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <condition_variable>

#include "engine/core/Errors.h"
#include "engine/net/NetworkThreads.h"

namespace engine {

using boost::asio::ip::tcp;
using boost::system::error_code;
using std::chrono::milliseconds;

namespace {

SocketFault ToFault(const error_code& error) {
    if (!error) return {};
    bool fromSystem = error.category() == boost::system::system_category();
    return {fromSystem ? SocketCodeFromErrno(error.value()) : SocketCode::SocketError, error.message()};
}

tcp::endpoint ParseEndpoint(const std::string& address, int port) {
    error_code error;
    auto parsed = boost::asio::ip::make_address(address, error);
    if (error) throw BadArgument(fmt::format("\"{}\" is not a numeric address", address));
    if (port < 0 || port > 65535) throw BadArgument(fmt::format("{} is not a port", port));
    return {parsed, uint16_t(port)};
}

// Lets the system break the connection if the other computer can't be reached. It checks that even if nothing is sent.
void CheckReach(int handle, int mostMs) {
    const auto set = [&](int level, int name, int value) { ::setsockopt(handle, level, name, &value, sizeof value); };
    const int seconds = std::max(mostMs / 2000, 1);
    set(IPPROTO_TCP, TCP_KEEPIDLE, seconds);
    set(IPPROTO_TCP, TCP_KEEPINTVL, seconds);
    set(IPPROTO_TCP, TCP_USER_TIMEOUT, mostMs);
    set(SOL_SOCKET, SO_KEEPALIVE, 1);
}

}  // namespace

// Outlives its TcpSocket while a callback is outstanding. `lock` guards the asio socket, whose calls are all short, so
// that the system's handle can't be closed, and reused for another socket, while a call uses it.
struct TcpSocket::State : std::enable_shared_from_this<State> {
    struct Outgoing {
        ByteView bytes;
        Callback done;
    };

    State(tcp::endpoint endpoint, TimeOuts timeOuts) : endpoint(endpoint), timeOuts(timeOuts) {}

    // Sends the next piece. To be called with the lock held, like everything that uses the socket. `async_write` would
    // use the socket without the lock, so the pieces are sent one by one here.
    void StartNextSend() {
        auto buffer = boost::asio::buffer(outgoing.front().bytes.data(), outgoing.front().bytes.size());
        socket.async_write_some(buffer, [self = shared_from_this()](const error_code& error, size_t count) {
            self->ContinueSend(error, count);
        });
    }

    void ContinueSend(error_code error, size_t count) {
        Callback done;
        {
            std::scoped_lock guard(lock);
            ByteView& left = outgoing.front().bytes;
            left = left.subspan(count);
            if (!left.empty() && !socket.is_open()) error = boost::asio::error::operation_aborted;
            if (!left.empty() && !error) return StartNextSend();
            done = std::move(outgoing.front().done);
            outgoing.pop_front();
            if (error) connected = false;
            if (!outgoing.empty()) StartNextSend();
        }
        sendsDone.notify_all();
        done(ToFault(error));
    }

    // Sends all bytes, unless the deadline passes first. Releases the lock while the system's buffer is full.
    error_code Write(ByteView bytes, std::chrono::steady_clock::time_point deadline,
                     std::unique_lock<std::mutex>& guard) {
        error_code error;
        while (!bytes.empty() && !error) {
            bytes = bytes.subspan(socket.write_some(boost::asio::buffer(bytes.data(), bytes.size()), error));
            if (error != boost::asio::error::would_block) continue;
            pollfd waiting{socket.native_handle(), POLLOUT, 0};
            guard.unlock();
            auto left = std::chrono::ceil<milliseconds>(deadline - std::chrono::steady_clock::now());
            bool isReady = left.count() > 0 && ::poll(&waiting, 1, int(left.count())) != 0;
            guard.lock();
            error = isReady ? error_code() : error_code(boost::asio::error::timed_out);
        }
        return error;
    }

    const tcp::endpoint endpoint;
    const TimeOuts timeOuts;
    std::mutex lock;
    tcp::socket socket{NetworkThreads()};
    boost::asio::steady_timer receiveTimer{NetworkThreads()};
    int64_t waits = 0;  // increases with each wait for bytes, so that a late timer can't end a newer wait
    bool timedOut = false;
    std::deque<Outgoing> outgoing;  // the first is being sent, unless a blocking send is under way
    bool blockingSend = false;
    std::condition_variable sendsDone;
    std::atomic<bool> connected = false;
};

TcpSocket::TcpSocket(const std::string& address, int port, TimeOuts timeOuts)
    : state_(std::make_shared<State>(ParseEndpoint(address, port), timeOuts)) {}

TcpSocket::~TcpSocket() {
    Close();
}

void TcpSocket::Connect(Callback done) {
    std::scoped_lock guard(state_->lock);
    error_code failed;                                     // ignored, since connecting reports the same error again
    if (!state_->connected) state_->socket.close(failed);  // after a refusal, only a new socket can connect
    state_->socket.open(state_->endpoint.protocol(), failed);
    state_->socket.non_blocking(true, failed);  // no call may block, since each holds the lock
    state_->socket.async_connect(state_->endpoint, [state = state_, done = std::move(done)](error_code error) {
        {
            std::scoped_lock guard(state->lock);
            if (!error && !state->socket.is_open()) error = boost::asio::error::operation_aborted;
            if (!error) state->socket.set_option(tcp::no_delay(true), error);
            if (!error) CheckReach(state->socket.native_handle(), state->timeOuts.unreachableMs);
            state->connected = !error;
        }
        done(ToFault(error));
    });
}

bool TcpSocket::isConnected() const {
    return state_->connected;
}

void TcpSocket::WhenReadable(Callback ready) {
    std::scoped_lock guard(state_->lock);
    int64_t wait = ++state_->waits;
    state_->timedOut = false;
    state_->receiveTimer.expires_after(milliseconds(state_->timeOuts.receiveMs));
    state_->receiveTimer.async_wait([state = state_, wait](const error_code& error) {
        std::scoped_lock guard(state->lock);
        if (error || state->waits != wait) return;
        state->timedOut = true;
        error_code ignored;
        state->socket.cancel(ignored);
    });
    state_->socket.async_wait(tcp::socket::wait_read, [state = state_, ready = std::move(ready)](error_code error) {
        {
            std::scoped_lock guard(state->lock);
            ++state->waits;
            state->receiveTimer.cancel();
            if (state->timedOut) error = boost::asio::error::timed_out;
            // Closing the socket wakes the wait as if data had arrived.
            if (!error && !state->socket.is_open()) error = boost::asio::error::operation_aborted;
            if (error) state->connected = false;
        }
        ready(ToFault(error));
    });
}

size_t TcpSocket::ReadSome(std::span<uint8_t> buffer, SocketFault& fault) {
    std::scoped_lock guard(state_->lock);
    error_code error;
    size_t count = state_->socket.read_some(boost::asio::buffer(buffer.data(), buffer.size()), error);
    bool closed = error == boost::asio::error::eof;
    if (error && error != boost::asio::error::would_block) state_->connected = false;
    fault = closed ? SocketFault() : ToFault(error);
    return count;
}

SocketFault TcpSocket::Send(ByteView bytes) {
    auto deadline = std::chrono::steady_clock::now() + milliseconds(state_->timeOuts.sendMs);
    std::unique_lock guard(state_->lock);
    auto isFree = [&] { return state_->outgoing.empty() && !state_->blockingSend; };
    if (!state_->sendsDone.wait_until(guard, deadline, isFree)) return ToFault(boost::asio::error::timed_out);
    state_->blockingSend = true;
    error_code error = state_->Write(bytes, deadline, guard);
    state_->blockingSend = false;
    if (error) state_->connected = false;
    if (!state_->outgoing.empty()) state_->StartNextSend();
    state_->sendsDone.notify_all();
    return ToFault(error);
}

void TcpSocket::SendAsync(ByteView bytes, Callback done) {
    std::scoped_lock guard(state_->lock);
    state_->outgoing.push_back({bytes, std::move(done)});
    if (state_->outgoing.size() == 1 && !state_->blockingSend) state_->StartNextSend();
}

void TcpSocket::Close() {
    std::scoped_lock guard(state_->lock);
    state_->connected = false;
    error_code ignored;
    state_->socket.shutdown(tcp::socket::shutdown_both, ignored);
    state_->socket.close(ignored);
    state_->receiveTimer.cancel();
}

}  // namespace engine
