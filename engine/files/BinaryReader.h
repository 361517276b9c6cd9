// Reads little-endian data files. Every read is checked against the bytes left, and every count before memory is
// allocated for it. A failed read throws and leaves the position as it was.
//
//     BinaryReader in(bytes, "fileList.bytes");
//     for (uint32_t i = in.ReadCount(8); i > 0; --i) add(in.ReadText(), in.Read<int>());
//
// Texts are returned as views into the data: copy what has to outlive it.
#pragma once

#include "engine/core/Errors.h"
#include "engine/files/Bytes.h"

namespace engine {

class BinaryReader {
public:
    // `name` identifies the data in error texts.
    explicit BinaryReader(ByteView data, std::string name = {}) : data_(data), name_(std::move(name)) {}

    // Reads a number, from int8_t to uint64_t, float or double, or a bool: one byte, true when not 0.
    template <class T>
    T Read() {
        static_assert(std::is_arithmetic_v<T> && std::endian::native == std::endian::little);
        if constexpr (std::is_same_v<T, bool>) {
            return Read<uint8_t>() != 0;
        } else {
            T value;
            std::memcpy(&value, ReadBytes(sizeof(T)).data(), sizeof(T));
            return value;
        }
    }

    ByteView ReadBytes(size_t length) {
        if (length > left()) FailShort(length);
        position_ += length;
        return data_.subspan(position_ - length, length);
    }

    // Reads a 32-bit count of elements that take at least `smallest` bytes each. Throws FormatError if it is negative
    // or if so many can't fit into the bytes left.
    uint32_t ReadCount(size_t smallest) {
        int32_t count = Read<int32_t>();
        if (count < 0 || static_cast<uint64_t>(count) * smallest > left()) FailCount(count, smallest);
        return static_cast<uint32_t>(count);
    }

    // Reads numbers until `values` is full, all in one copy.
    template <class T>
    void ReadArray(std::span<T> values) {
        static_assert(std::is_arithmetic_v<T> && !std::is_same_v<T, bool>);
        ByteView bytes = ReadBytes(values.size_bytes());
        if (!bytes.empty()) std::memcpy(values.data(), bytes.data(), bytes.size());
    }

    // Reads a list of numbers, or of structs that consist of them without gaps.
    template <class T>
    void ReadList(std::vector<T>& list) {
        static_assert(std::is_trivially_copyable_v<T>);
        list.resize(ReadCount(sizeof(T)));
        ByteView bytes = ReadBytes(list.size() * sizeof(T));
        if (!bytes.empty()) std::memcpy(static_cast<void*>(list.data()), bytes.data(), bytes.size());
    }

    // Reads a text: its length in 1 to 5 bytes with 7 bits each, low bits first, then UTF-8.
    std::string_view ReadText();
    // Reads a text of a data table: a 16-bit length, UTF-8, and one more byte unless the text is empty.
    std::string_view ReadTableText() {
        size_t start = position_;
        size_t length = Read<uint16_t>();
        if (length == 0) return {};
        if (length + 1 > left()) {
            position_ = start;
            FailShort(length + 3);
        }
        return AsText(ReadBytes(length + 1).first(length));
    }

    size_t position() const { return position_; }
    size_t size() const { return data_.size(); }
    size_t left() const { return data_.size() - position_; }
    bool AtEnd() const { return left() == 0; }
    void Seek(size_t position);
    const std::string& name() const { return name_; }

private:
    [[noreturn]] void FailShort(size_t wanted) const;
    [[noreturn]] void FailCount(int32_t count, size_t smallest);

    ByteView data_;
    size_t position_ = 0;
    std::string name_;
};

}  // namespace engine
