// Helpers for the FFmpeg libraries: smart pointers that free their objects, and error codes turned into exceptions.
// Only this folder includes this header.
#pragma once

#include "engine/Common.h"
#include "engine/core/Errors.h"

extern "C" {
#include <libavutil/error.h>
}

namespace engine {

template <auto Free>
struct FreeBy {
    template <class T>
    void operator()(T* thing) const {
        Free(&thing);
    }
};

inline std::string FilmError(int code) {
    char text[AV_ERROR_MAX_STRING_SIZE] = {};
    av_strerror(code, text, sizeof text);
    return text;
}

inline void CheckFilm(int code) {
    if (code < 0) throw FormatError(FilmError(code));
}

}  // namespace engine
