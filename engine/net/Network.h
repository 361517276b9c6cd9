// Information about the network of this device.
#pragma once

#include "engine/Common.h"

namespace engine {

enum class AddressFamily { IPv4 = 0, IPv6 = 1 };
BOOST_DESCRIBE_ENUM(AddressFamily, IPv4, IPv6)

// Returns whether a numeric address is IPv4 or IPv6; std::nullopt if the text isn't a numeric address.
std::optional<AddressFamily> FamilyOf(const std::string& address);

// Returns the addresses of a host name, those of IPv4 first, or an empty list if the look-up fails. Blocks the caller; if
// the name server doesn't answer, for many seconds.
std::vector<std::string> LookUpHost(const std::string& name);

struct NetworkInterface {
    std::string name;
    std::vector<std::string> addresses;
};
// Returns the interfaces in the system's order.
std::vector<NetworkInterface> NetworkInterfaces();

bool SupportsIPv6();

// Measures how long a numeric address takes to respond. Done when it has responded, which may be never. If the system
// refuses echo requests, a connection attempt is timed instead.
//
//     Ping ping("192.0.2.1");
//     co_await ping;
class Ping {
public:
    explicit Ping(std::string address);
    ~Ping();
    Ping(Ping&&) = default;

    bool isDone() const;
    int milliseconds() const;  // the response time; -1 until it has been measured
    const std::string& address() const { return address_; }

private:
    struct State;
    std::string address_;
    std::shared_ptr<State> state_;
};

}  // namespace engine
