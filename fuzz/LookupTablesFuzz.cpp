// Reads the two small tables of a package with obfuscated files: the stored names, and the offset of each bundle.
#include "client/files/FileNameTranslator.h"
#include "client/files/FileProcessor.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"

using namespace client;

struct GivenBytes : DefaultFileProcessor {
    Bytes content;
    bool ProcessFile(const std::string&, Bytes& bytes) override {
        bytes = content;
        return true;
    }
};

template <class Read>
static void Try(Read read) {
    try {
        read();
    } catch (const engine::Failure&) {
    }
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static GivenBytes file;
    file.content.assign(data, data + size);
    GamePath::fileProcessor = &file;
    Try([] { FileNameTranslator::Initialize(); });
    Try([] { AllABInPackageProcessor().Init(); });
    return 0;
}
