#include "engine/net/SocketFault.h"

#include <cerrno>

namespace engine {

SocketCode SocketCodeFromErrno(int number) {
    using enum SocketCode;
    // Never destroyed, since the network threads may still use it while the process ends.
    static const auto& codes = *new std::unordered_map<int, SocketCode>{
        {0, Success},
        {EINTR, Interrupted},
        {EACCES, AccessDenied},
        {EPERM, AccessDenied},
        {EFAULT, Fault},
        {EINVAL, InvalidArgument},
        {EMFILE, TooManyOpenSockets},
        {ENFILE, TooManyOpenSockets},
        {EAGAIN, WouldBlock},
        {EINPROGRESS, InProgress},
        {EALREADY, AlreadyInProgress},
        {ENOTSOCK, NotSocket},
        {EBADF, NotSocket},
        {EDESTADDRREQ, DestinationAddressRequired},
        {EMSGSIZE, MessageSize},
        {EPROTOTYPE, ProtocolType},
        {ENOPROTOOPT, ProtocolOption},
        {EPROTONOSUPPORT, ProtocolNotSupported},
        {ESOCKTNOSUPPORT, SocketNotSupported},
        {EOPNOTSUPP, OperationNotSupported},
        {EPFNOSUPPORT, ProtocolFamilyNotSupported},
        {EAFNOSUPPORT, AddressFamilyNotSupported},
        {EADDRINUSE, AddressAlreadyInUse},
        {EADDRNOTAVAIL, AddressNotAvailable},
        {ENETDOWN, NetworkDown},
        {ENETUNREACH, NetworkUnreachable},
        {ENETRESET, NetworkReset},
        {ECONNABORTED, ConnectionAborted},
        {ECONNRESET, ConnectionReset},
        {ENOBUFS, NoBufferSpaceAvailable},
        {ENOMEM, NoBufferSpaceAvailable},
        {EISCONN, IsConnected},
        {ENOTCONN, NotConnected},
        {EPIPE, Shutdown},
        {ESHUTDOWN, Shutdown},
        {ETIMEDOUT, TimedOut},
        {ECONNREFUSED, ConnectionRefused},
        {EHOSTDOWN, HostDown},
        {EHOSTUNREACH, HostUnreachable},
        {ECANCELED, OperationAborted},
    };
    auto found = codes.find(number);
    return found == codes.end() ? SocketError : found->second;
}

std::string NameOf(SocketCode code) {
    const char* name = boost::describe::enum_to_string(code, nullptr);
    return name ? name : std::to_string(int(code));
}

}  // namespace engine
