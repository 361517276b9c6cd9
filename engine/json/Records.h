// Objects read from JSON and written to it, by the descriptions of their classes.
//
//     BOOST_DESCRIBE_STRUCT(Pet, (), (name, level, skills, owner))
//     Pet pet = ReadJson<Pet>(text);
//     std::string again = WriteJson(pet);
//
// Absent members keep the constructor's value, unknown ones are passed over. null empties a text, list, map, optional
// or pointer and leaves anything else as it is. Enumerations are numbers (names are read too), vectors objects of their
// components (lists are read too, for rotations also of three angles in degrees), maps objects whose names are the
// keys. Where a pointer may lead to several classes, the class stands around its members: {"Bow": {"range": 20}}. Text
// that doesn't fit throws FormatError with its place.
//
// Workers may read and write classes that the main thread has used before: the first use describes them.
#pragma once

#include "engine/core/Type.h"
#include "engine/json/JsonReader.h"

namespace engine {

// Who knows the objects and assets that texts refer to. Without one, only assets in a place of their own are read.
class JsonReferences {
public:
    virtual void Read(JsonReader& in, const Type& type, void* reference) = 0;
    // A member that is no saved field, `in.key()`; false leaves it unread.
    virtual bool ReadOther(JsonReader& in, const Type& type, void* object) { return false; }
    // A value whose class nobody described.
    virtual void ReadUndescribed(JsonReader& in, const Type& type, void* value) { in.Skip(); }

protected:
    ~JsonReferences() = default;
};

void ReadJson(JsonReader& in, const Type& type, void* value, JsonReferences* references = nullptr);
std::string WriteJson(const Type& type, const void* value, JsonStyle style = JsonStyle::Compact);

template <class T>
void ReadJson(std::string_view text, T& object, std::string_view name = "JSON text") {
    JsonReader in(text, name);
    ReadJson(in, TypeOf<T>(), &object);
    in.End();
}
template <class T>
T ReadJson(std::string_view text, std::string_view name = "JSON text") {
    T object{};
    ReadJson(text, object, name);
    return object;
}
template <class T>
    requires(!std::is_same_v<T, boost::json::value> && !std::is_same_v<T, boost::json::object> &&
             !std::is_same_v<T, boost::json::array>)
std::string WriteJson(const T& object, JsonStyle style = JsonStyle::Compact) {
    return WriteJson(TypeOf<T>(), &object, style);
}

}  // namespace engine
