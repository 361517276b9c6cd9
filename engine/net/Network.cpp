#include "engine/net/Network.h"

#include <ifaddrs.h>
#include <netdb.h>

#include <boost/asio/ip/address.hpp>
#include <boost/asio/ip/tcp.hpp>

namespace engine {
namespace {

// Returns an IPv4 or IPv6 address as text, and "" for other kinds of addresses.
std::string TextOf(const sockaddr* address) {
    if (!address || (address->sa_family != AF_INET && address->sa_family != AF_INET6)) return {};
    char text[NI_MAXHOST] = "";
    socklen_t size = address->sa_family == AF_INET ? sizeof(sockaddr_in) : sizeof(sockaddr_in6);
    getnameinfo(address, size, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
    return text;
}

}  // namespace

std::optional<AddressFamily> FamilyOf(const std::string& address) {
    boost::system::error_code error;
    auto parsed = boost::asio::ip::make_address(address, error);
    if (error) return {};
    return parsed.is_v6() ? AddressFamily::IPv6 : AddressFamily::IPv4;
}

std::vector<std::string> LookUpHost(const std::string& name) {
    // The flag leaves out IPv4 addresses if this device has none, as in some mobile networks.
    addrinfo wanted{.ai_flags = AI_ADDRCONFIG, .ai_socktype = SOCK_STREAM}, *first = nullptr;
    if (getaddrinfo(name.c_str(), nullptr, &wanted, &first) != 0) return {};
    std::vector<std::string> addresses;
    // Many servers only listen on IPv4, although their name, such as "localhost", also has an IPv6 address.
    int ofIPv4 = 0;
    for (addrinfo* info = first; info; info = info->ai_next)
        addresses.insert(info->ai_family == AF_INET ? addresses.begin() + ofIPv4++ : addresses.end(),
                         TextOf(info->ai_addr));
    freeaddrinfo(first);
    return addresses;
}

std::vector<NetworkInterface> NetworkInterfaces() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return {};
    std::vector<NetworkInterface> interfaces;
    for (ifaddrs* entry = first; entry; entry = entry->ifa_next) {
        auto same = [&](const NetworkInterface& known) { return known.name == entry->ifa_name; };
        auto found = std::find_if(interfaces.begin(), interfaces.end(), same);
        if (found == interfaces.end()) found = interfaces.insert(found, {entry->ifa_name, {}});
        if (std::string address = TextOf(entry->ifa_addr); !address.empty()) found->addresses.push_back(address);
    }
    freeifaddrs(first);
    return interfaces;
}

bool SupportsIPv6() {
    boost::asio::io_context context;
    boost::system::error_code error;
    boost::asio::ip::tcp::socket(context).open(boost::asio::ip::tcp::v6(), error);
    return !error;
}

}  // namespace engine
