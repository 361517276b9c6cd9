// Cuts the bytes of a connection into packets. The first byte is the size of the pieces in which they arrive.
#include "client/net/FrameReader.h"
#include "engine/core/Log.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    engine::Log::echo = false;
    if (size == 0) return 0;
    static client::FrameReader* reader = nullptr;
    delete std::exchange(reader, new client::FrameReader);
    engine::ByteView bytes(data + 1, size - 1);
    while (!bytes.empty()) {
        auto room = reader->room();
        size_t count = std::min({size_t(data[0]) + 1, room.size(), bytes.size()});
        std::copy_n(bytes.begin(), count, room.begin());
        reader->Add(count);
        bytes = bytes.subspan(count);
        while (client::PacketHolder packet = reader->Next())
            if (packet->rest().size() + 2 != size_t(packet->DataLength())) __builtin_trap();
    }
    return 0;
}
