// Runs a fuzz target over stored inputs: files, or folders of them.
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/Common.h"

// Defined by the fuzz target that is linked with this program.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size);

int main(int count, char** paths) {
    int inputs = 0;
    auto replay = [&](const std::filesystem::path& path) {
        // A path that can't be opened yields no bytes and is still replayed and counted, as an
        // empty input.
        std::ifstream file(path, std::ios::binary);
        std::vector<char> bytes((std::istreambuf_iterator<char>(file)), std::istreambuf_iterator<char>());
        LLVMFuzzerTestOneInput(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
        ++inputs;
    };
    for (int i = 1; i < count; ++i) {
        if (!std::filesystem::is_directory(paths[i])) {
            replay(paths[i]);
            continue;
        }
        for (const auto& entry : std::filesystem::recursive_directory_iterator(paths[i]))
            if (entry.is_regular_file()) replay(entry.path());
    }
    std::printf("%d inputs replayed\n", inputs);
    // Empty folders or missing arguments give exit code 1, so that a run without inputs doesn't
    // pass as a success.
    return inputs > 0 ? 0 : 1;
}
