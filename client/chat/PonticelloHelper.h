// Makes a recorded voice faster, slower, higher or lower before it is sent.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

class PonticelloHelper {
public:
    // Takes and returns a WAV file. Returns nullopt if it can't be changed. Only works on Android; other platforms
    // return `buff` unchanged. Tempo 1 and pitch 0 (in semitones) change nothing.
    static std::optional<Bytes> Ponticello(Bytes buff, float tempo, float pitch);
    static std::optional<Bytes> PonticelloAndroid(ByteView buff, float tempo, float pitch);
};

}  // namespace client
