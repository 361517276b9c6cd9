// The server's response times, for everything that displays them. The scripts measure them with their heartbeat; the
// C++ code writes only `WaitingForResponse`. Latencies are in milliseconds, all other times in seconds.
#pragma once

#include "client/Common.h"

namespace client {

struct ConnectionState {
    static inline uint32_t PingTime = 0, GatewayLatency = 0, GameServerLatency = 0, ClientLatency = 0,
                           CurrentLatency = 0, LastLatencySendUnixTime = 0;
    // true while the scripts wait for a heartbeat's reply; the C++ code clears it when the game is entered or left
    static inline bool WaitingForResponse = false;
    static inline bool EnableTimoutCheck = false, NeverTimeout = false, bIsInited = false;
    static inline float LastLatencySendGameTime = 0;
    static inline float LatencyTimeout = 30;  // seconds after which the scripts give up waiting for a heartbeat's reply
    static inline float HeartBeatTickTimeInterval = 6, HeartBeatTickTimeStamp = 0;

    BOOST_DESCRIBE_CLASS(ConnectionState, (),
                         (PingTime, GatewayLatency, GameServerLatency, ClientLatency, CurrentLatency,
                          LastLatencySendUnixTime, WaitingForResponse, EnableTimoutCheck, NeverTimeout, bIsInited,
                          LastLatencySendGameTime, LatencyTimeout, HeartBeatTickTimeInterval, HeartBeatTickTimeStamp),
                         (), ())
};

}  // namespace client
