// Writes data that BinaryReader reads.
//
//     BinaryWriter out;
//     out.Write<int32_t>(list.size());
//     out.WriteText(name);
//     WriteAtomically(path, out.bytes());
#pragma once

#include "engine/files/Bytes.h"

namespace engine {

class BinaryWriter {
public:
    template <class T>
    void Write(std::type_identity_t<T> value) {
        static_assert(std::is_arithmetic_v<T>);
        WriteBytes({reinterpret_cast<const uint8_t*>(&value), sizeof(T)});
    }
    void Reserve(size_t size) { bytes_.reserve(size); }
    void WriteBytes(ByteView bytes) { bytes_.insert(bytes_.end(), bytes.begin(), bytes.end()); }
    // Writes the number of elements, and then their values as they are in memory.
    template <class T>
    void WriteList(const std::vector<T>& list) {
        static_assert(std::is_trivially_copyable_v<T>);
        Write<int32_t>(int32_t(list.size()));
        WriteBytes({reinterpret_cast<const uint8_t*>(list.data()), list.size() * sizeof(T)});
    }
    void WriteText(std::string_view text);
    // Writes a text as the data tables store it: a 16-bit length, the bytes and, unless the text is empty, a zero byte.
    // Throws OutOfRange for more than 65,535 bytes.
    void WriteTableText(std::string_view text);

    const Bytes& bytes() const { return bytes_; }
    Bytes Take() { return std::exchange(bytes_, {}); }

private:
    Bytes bytes_;
};

}  // namespace engine
