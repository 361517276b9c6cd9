// The failure of a socket: a code that means the same on every platform, and the system's own text.
#pragma once

#include "engine/Common.h"

namespace engine {

// Error codes of sockets, with the numbers that scripts and servers use. `SocketError` stands for a failure that no
// socket call reported.
enum class SocketCode : int {
    Success = 0,
    SocketError = -1,
    IOPending = 997,
    OperationAborted = 995,
    Interrupted = 10004,
    AccessDenied = 10013,
    Fault = 10014,
    InvalidArgument = 10022,
    TooManyOpenSockets = 10024,
    WouldBlock = 10035,
    InProgress = 10036,
    AlreadyInProgress = 10037,
    NotSocket = 10038,
    DestinationAddressRequired = 10039,
    MessageSize = 10040,
    ProtocolType = 10041,
    ProtocolOption = 10042,
    ProtocolNotSupported = 10043,
    SocketNotSupported = 10044,
    OperationNotSupported = 10045,
    ProtocolFamilyNotSupported = 10046,
    AddressFamilyNotSupported = 10047,
    AddressAlreadyInUse = 10048,
    AddressNotAvailable = 10049,
    NetworkDown = 10050,
    NetworkUnreachable = 10051,
    NetworkReset = 10052,
    ConnectionAborted = 10053,
    ConnectionReset = 10054,
    NoBufferSpaceAvailable = 10055,
    IsConnected = 10056,
    NotConnected = 10057,
    Shutdown = 10058,
    TimedOut = 10060,
    ConnectionRefused = 10061,
    HostDown = 10064,
    HostUnreachable = 10065,
    ProcessLimit = 10067,
    SystemNotReady = 10091,
    VersionNotSupported = 10092,
    NotInitialized = 10093,
    Disconnecting = 10101,
    TypeNotFound = 10109,
    HostNotFound = 11001,
    TryAgain = 11002,
    NoRecovery = 11003,
    NoData = 11004,
};
BOOST_DESCRIBE_ENUM(SocketCode, Success, SocketError, IOPending, OperationAborted, Interrupted, AccessDenied, Fault,
                    InvalidArgument, TooManyOpenSockets, WouldBlock, InProgress, AlreadyInProgress, NotSocket,
                    DestinationAddressRequired, MessageSize, ProtocolType, ProtocolOption, ProtocolNotSupported,
                    SocketNotSupported, OperationNotSupported, ProtocolFamilyNotSupported, AddressFamilyNotSupported,
                    AddressAlreadyInUse, AddressNotAvailable, NetworkDown, NetworkUnreachable, NetworkReset,
                    ConnectionAborted, ConnectionReset, NoBufferSpaceAvailable, IsConnected, NotConnected, Shutdown,
                    TimedOut, ConnectionRefused, HostDown, HostUnreachable, ProcessLimit, SystemNotReady,
                    VersionNotSupported, NotInitialized, Disconnecting, TypeNotFound, HostNotFound, TryAgain,
                    NoRecovery, NoData)

// Converts an errno value of this system; returns `SocketError` for numbers without a counterpart.
SocketCode SocketCodeFromErrno(int number);
// Returns a name such as "ConnectionRefused", or the number as text if it isn't in the list.
std::string NameOf(SocketCode code);

struct SocketFault {
    SocketCode code = SocketCode::Success;
    std::string text;
    explicit operator bool() const { return code != SocketCode::Success; }
};

}  // namespace engine
