// Writes the formats that RawFileReaderUtils reads.
#pragma once

#include "client/files/RawFile.h"
#include "client/files/SharedList.h"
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

    // Writes a list. Its elements may have any type with an overload of `Write`. An empty list is read back as null.
    template <class List>
    static void WriteList(RawFile& file, const List& input) {
        file.WriteInt(static_cast<int32_t>(input.size()));
        for (const auto& item : input) Write(file, item);
    }
    template <class T>
    static void Write(RawFile& file, const SharedList<T>& input) {
        WriteList(file, input);
    }
    // Writes all described members of a record in order, each by its type.
    template <class Record>
        requires boost::describe::has_describe_members<Record>::value
    static void Write(RawFile& file, const Record& record) {
        using namespace boost::describe;
        boost::mp11::mp_for_each<describe_members<Record, mod_public | mod_inherited>>(
            [&](auto member) { Write(file, record.*member.pointer); });
    }
};

}  // namespace client
