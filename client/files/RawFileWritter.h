// Writes what RawFileReaderUtils reads.
#pragma once

#include "client/files/RawFile.h"
#include "engine/math/Quat.h"

namespace engine {
class Transform;
}

namespace client {

class RawFileWritter {
public:
    static void Write(RawFile& file, int input) { file.WriteInt(input); }
    static void Write(RawFile& file, bool input) { file.WriteBool(input); }
    static void Write(RawFile& file, float input) { file.WriteFloat(input); }
    static void Write(RawFile& file, std::string_view input) { file.WriteString(input); }
    static void Write(RawFile& file, const char* input) { file.WriteString(input); }
    static void Write(RawFile& file, const Vec2& input);
    static void Write(RawFile& file, const Vec3& input);
    static void Write(RawFile& file, const Vec4& input);
    static void Write(RawFile& file, const Quat& input);
    static void Write(RawFile& file, const Transform& trans);

    // Of int, bool, float or text. An empty list reads back as none.
    template <class List>
    static void WriteList(RawFile& file, const List& input) {
        file.WriteInt(static_cast<int32_t>(input.size()));
        for (const auto& item : input) Write(file, item);
    }
};

}  // namespace client
