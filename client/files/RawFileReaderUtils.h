// One reader for each type of column. To save memory, records share their lists of a single int, of two 0s or 1s, and
// of the floats 0 and 1.
#pragma once

#include "client/files/RawFile.h"
#include "client/files/SharedList.h"
#include "engine/math/Color.h"
#include "engine/math/Quat.h"

namespace engine {
class Transform;
}

namespace client {

class RawFileReaderUtils {
public:
    static int32_t intRead(RawFile& file) { return file.ReadInt(); }
    static float floatRead(RawFile& file) { return file.ReadFloat(); }
    static bool boolRead(RawFile& file) { return file.ReadBool(); }
    static std::string stringRead(RawFile& file) { return file.ReadString(); }
    static Vec2 ReadVector2(RawFile& file);
    static Vec3 ReadVector3(RawFile& file);
    static Vec4 ReadVector4(RawFile& file);
    static Quat ReadQuaternion(RawFile& file);  // stored as Euler angles in degrees
    static void ReadTransform(RawFile& file, Transform& trans);

    static SharedList<int32_t> List_intRead(RawFile& file);
    static SharedList<float> List_floatRead(RawFile& file);
    static SharedList<bool> List_boolRead(RawFile& file);
    static SharedList<std::string> List_stringRead(RawFile& file) { return ListOf<std::string>(file, 2, stringRead); }
    static SharedList<Vec2> List_Vector2Read(RawFile& file) { return ListOf<Vec2>(file, 8, ReadVector2); }
    static SharedList<Vec3> List_Vector3Read(RawFile& file) { return ListOf<Vec3>(file, 12, ReadVector3); }
    static SharedList<Quat> List_QuaternionRead(RawFile& file) { return ListOf<Quat>(file, 12, ReadQuaternion); }

    // Reads nested lists of any depth. Leaves out inner lists with a count of 0, but not those whose entries were all
    // left out.
    template <class Inner>
    static SharedList<Inner> ListOfLists(RawFile& file, Inner (*read)(RawFile&));
    static auto List_List_intRead(RawFile& file) { return ListOfLists(file, List_intRead); }
    static auto List_List_floatRead(RawFile& file) { return ListOfLists(file, List_floatRead); }
    static auto List_List_boolRead(RawFile& file) { return ListOfLists(file, List_boolRead); }
    static auto List_List_stringRead(RawFile& file) { return ListOfLists(file, List_stringRead); }
    static auto List_List_List_intRead(RawFile& file) { return ListOfLists(file, List_List_intRead); }
    static auto List_List_List_floatRead(RawFile& file) { return ListOfLists(file, List_List_floatRead); }
    static auto List_List_List_boolRead(RawFile& file) { return ListOfLists(file, List_List_boolRead); }
    static auto List_List_List_stringRead(RawFile& file) { return ListOfLists(file, List_List_stringRead); }

    // Reads a list of elements that take at least `smallest` bytes each. Returns null for a count of 0.
    template <class T, class Read>
    static SharedList<T> ListOf(RawFile& file, size_t smallest, Read read);

    // Reads all described members of a record in order, each by its type.
    template <class Record>
    static void ReadColumns(RawFile& file, Record& record);
    template <class T>
    static void ReadColumn(RawFile& file, T& value);
};

template <class T, class Read>
SharedList<T> RawFileReaderUtils::ListOf(RawFile& file, size_t smallest, Read read) {
    uint32_t count = file.reader().ReadCount(smallest);
    if (count == 0) return nullptr;
    std::vector<T> values;
    values.reserve(count);
    for (uint32_t i = 0; i < count; ++i) values.push_back(read(file));
    return values;
}

template <class Inner>
SharedList<Inner> RawFileReaderUtils::ListOfLists(RawFile& file, Inner (*read)(RawFile&)) {
    uint32_t count = file.reader().ReadCount(4);
    if (count == 0) return nullptr;
    std::vector<Inner> values;
    for (uint32_t i = 0; i < count; ++i) {
        const int onlyCount = file.Tell() + 4;
        if (Inner inner = read(file); inner || file.Tell() > onlyCount) values.push_back(std::move(inner));
    }
    return SharedList<Inner>(std::move(values));
}

namespace detail {
template <class T>
constexpr bool isList = false;
template <class T>
constexpr bool isList<SharedList<T>> = true;
}  // namespace detail

template <class T>
void RawFileReaderUtils::ReadColumn(RawFile& file, T& value) {
    if constexpr (std::is_same_v<T, std::string>) {
        value = file.reader().ReadTableText();
    } else if constexpr (std::is_arithmetic_v<T>) {
        value = file.reader().Read<T>();
    } else if constexpr (std::is_same_v<T, SharedList<int32_t>>) {
        value = List_intRead(file);
    } else if constexpr (std::is_same_v<T, SharedList<float>>) {
        value = List_floatRead(file);
    } else if constexpr (std::is_same_v<T, SharedList<bool>>) {
        value = List_boolRead(file);
    } else if constexpr (detail::isList<T>) {
        using Item = typename T::value_type;
        auto read = +[](RawFile& file) {
            Item item;
            ReadColumn(file, item);
            return item;
        };
        if constexpr (detail::isList<Item>)
            value = ListOfLists(file, read);
        else
            value = ListOf<Item>(file, 2, read);
    } else {
        ReadColumns(file, value);
    }
}

template <class Record>
void RawFileReaderUtils::ReadColumns(RawFile& file, Record& record) {
    using Members =
        boost::describe::describe_members<Record, boost::describe::mod_public | boost::describe::mod_inherited>;
    boost::mp11::mp_for_each<Members>([&](auto member) { ReadColumn(file, record.*member.pointer); });
}

// Columns that consist of several fields.
struct strIntData {
    std::string sval;
    int32_t ival = 0;
};
BOOST_DESCRIBE_STRUCT(strIntData, (), (sval, ival))

struct entity_hud_option_mt_conf {
    int32_t id = 0, name_flag = 0, hp_flag = 0;
};
BOOST_DESCRIBE_STRUCT(entity_hud_option_mt_conf, (), (id, name_flag, hp_flag))

struct entity_hud_option_entity_conf {
    int32_t id = 0, name_flag = 0, hp_flag = 0;
};
BOOST_DESCRIBE_STRUCT(entity_hud_option_entity_conf, (), (id, name_flag, hp_flag))

struct skill_behavior_config_intParam {
    std::string key;
    int32_t value = 0;
};
BOOST_DESCRIBE_STRUCT(skill_behavior_config_intParam, (), (key, value))

struct skill_behavior_config_floatParam {
    std::string key;
    float value = 0;
};
BOOST_DESCRIBE_STRUCT(skill_behavior_config_floatParam, (), (key, value))

// Shader properties in a row of `shaderconfig`: vectors, numbers and colours. When the row has been read, `hash` is the
// property's id, and `color` is computed from `value`.
struct shaderconfig_vectors {
    std::string name;
    float x = 0, y = 0, z = 0, w = 0;
    int hash = 0;
};
BOOST_DESCRIBE_STRUCT(shaderconfig_vectors, (), (name, x, y, z, w))

struct shaderconfig_floats {
    std::string name;
    float value = 0;
    int hash = 0;
};
BOOST_DESCRIBE_STRUCT(shaderconfig_floats, (), (name, value))

struct shaderconfig_color {
    std::string name;
    SharedList<float> value;
    int hash = 0;
    Color color;
};
BOOST_DESCRIBE_STRUCT(shaderconfig_color, (), (name, value))

}  // namespace client
