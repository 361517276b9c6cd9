// Reads the table in which the client lists the files that it has downloaded.
#include "client/assets/patch/LocalVersionTable.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    client::LocalVersionTable table;
    try {
        client::ReadLocalVersionTable({data, size}, "fuzz", table);
    } catch (const engine::Failure&) {
    }
    return 0;
}
