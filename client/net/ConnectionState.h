// How quickly the server answers, as the scripts measure it with their heartbeat, for all who show it. Seconds, and
// milliseconds for latencies. The host writes only what says so.
#pragma once

#include "client/Common.h"

namespace client {

struct ConnectionState {
    static inline uint32_t PingTime = 0, GatewayLatency = 0, GameServerLatency = 0, ClientLatency = 0,
                           CurrentLatency = 0, LastLatencySendUnixTime = 0;
    static inline bool WaitingForResponse = false;  // not any more when the game is entered or left
    static inline bool EnableTimoutCheck = false, NeverTimeout = false, bIsInited = false;
    static inline float LastLatencySendGameTime = 0;
    static inline float LatencyTimeout = 30;  // s until the scripts give up on an answer to their heartbeat
    static inline float HeartBeatTickTimeInterval = 6, HeartBeatTickTimeStamp = 0;

    BOOST_DESCRIBE_CLASS(ConnectionState, (),
                         (PingTime, GatewayLatency, GameServerLatency, ClientLatency, CurrentLatency,
                          LastLatencySendUnixTime, WaitingForResponse, EnableTimoutCheck, NeverTimeout, bIsInited,
                          LastLatencySendGameTime, LatencyTimeout, HeartBeatTickTimeInterval, HeartBeatTickTimeStamp),
                         (), ())
};

}  // namespace client
