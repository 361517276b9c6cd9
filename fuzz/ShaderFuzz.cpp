// Parses shader files.
#include "engine/core/Errors.h"
#include "engine/render/ShaderSource.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    try {
        engine::ShaderSource source = engine::ShaderSource::Parse({reinterpret_cast<const char*>(data), size}, "fuzz");
        // Parsing alone doesn't call Program, so it is called for each pass of each subshader,
        // with the keywords found in the file.
        for (const engine::SubShader& sub : source.subShaders)
            for (const engine::ShaderPass& pass : sub.passes) source.Program(pass, source.keywords);
    } catch (const engine::FormatError&) {
    }
    return 0;
}
