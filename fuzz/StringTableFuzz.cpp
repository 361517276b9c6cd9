// String-table files: a list of texts, and a body that refers to them.
#include "client/files/BinaryData.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    try {
        client::BinaryDataReader in(engine::Bytes(data, data + size));
        in.BeginRead();
        for (;;) {
            switch (in.ReadByte() % 3) {
                case 0:
                    in.ReadString();
                    break;
                case 1:
                    in.ReadInt16();
                    break;
                case 2:
                    in.EndRead();
                    break;
            }
        }
    } catch (const engine::Failure&) {
    }
    return 0;
}
