// Makes a recorded voice faster, slower, higher or lower before it is sent.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

class PonticelloHelper {
public:
    // A WAV file in, a WAV file out; none when it can't be changed. Only phones do this, others give `buff` back.
    // Tempo 1 and pitch 0 (in semitones) change nothing.
    static std::optional<Bytes> Ponticello(Bytes buff, float tempo, float pitch);
    static std::optional<Bytes> PonticelloAndroid(ByteView buff, float tempo, float pitch);
};

}  // namespace client
