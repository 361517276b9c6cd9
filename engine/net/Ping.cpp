#include <netinet/in.h>

#include <boost/asio/generic/datagram_protocol.hpp>
#include <boost/asio/ip/tcp.hpp>

#include "engine/net/Network.h"
#include "engine/net/NetworkThreads.h"

namespace engine {

namespace asio = boost::asio;
using boost::system::error_code;
using Clock = std::chrono::steady_clock;

struct Ping::State : std::enable_shared_from_this<State> {
    void Start(const asio::ip::address& address) {
        std::scoped_lock guard(lock);
        if (!SendEcho(address)) TryToConnect(address);
    }

    bool SendEcho(const asio::ip::address& address) {
        bool v6 = address.is_v6();
        asio::ip::tcp::endpoint endpoint(address, 0);
        error_code error;
        echo.open({v6 ? AF_INET6 : AF_INET, v6 ? int(IPPROTO_ICMPV6) : int(IPPROTO_ICMP)}, error);
        if (!error) echo.connect({endpoint.data(), endpoint.size()}, error);
        // An echo request; the system fills in the identifier and the checksum.
        const std::array<uint8_t, 16> request{uint8_t(v6 ? 128 : 8)};
        if (!error) echo.send(asio::buffer(request), 0, error);
        if (error) return false;
        // A router's "unreachable" arrives as an error and doesn't count as a response.
        echo.async_receive(asio::buffer(answer), [self = shared_from_this()](const error_code& failed, size_t) {
            if (!failed) self->Finish();
        });
        return true;
    }

    void TryToConnect(const asio::ip::address& address) {
        connection.async_connect({address, 80}, [self = shared_from_this()](const error_code& failed) {
            if (!failed || failed == asio::error::connection_refused) self->Finish();  // a refusal is a response, too
        });
    }

    void Finish() { taken = int(std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - start).count()); }

    void Stop() {
        std::scoped_lock guard(lock);
        error_code ignored;
        echo.close(ignored);
        connection.close(ignored);
    }

    std::mutex lock;
    std::array<uint8_t, 16> answer{};
    asio::generic::datagram_protocol::socket echo{NetworkThreads()};
    asio::ip::tcp::socket connection{NetworkThreads()};
    const Clock::time_point start = Clock::now();
    std::atomic<int> taken = -1;
};

Ping::Ping(std::string address) : address_(std::move(address)), state_(std::make_shared<State>()) {
    error_code error;
    auto parsed = asio::ip::make_address(address_, error);
    if (!error) state_->Start(parsed);
}

Ping::~Ping() {
    if (state_) state_->Stop();
}

bool Ping::isDone() const {
    return state_->taken >= 0;
}
int Ping::milliseconds() const {
    return state_->taken;
}

}  // namespace engine
