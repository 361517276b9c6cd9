// Reads objects from JSON and writes them, by the descriptions of their classes.
//
//     BOOST_DESCRIBE_STRUCT(Pet, (), (name, level, skills, owner))
//     Pet pet = ReadJson<Pet>(text);
//     std::string again = WriteJson(pet);
//
// Missing members keep the constructor's value, unknown ones are skipped. null empties a text, list, map, optional or
// pointer and leaves anything else unchanged. Enumerations are written as numbers and can also be read by name. Vectors
// are objects of their components; they can also be read from lists, rotations also from three angles in degrees. Maps
// are objects whose member names are the keys. If a pointer may point at several classes, the name of the class
// surrounds the members: {"Bow": {"range": 20}}. Text that doesn't fit throws FormatError with its place.
//
// Worker threads may only read and write classes that the main thread has used before, since the first use creates the
// class description.
#pragma once

#include "engine/core/Type.h"
#include "engine/json/JsonReader.h"

namespace engine {

// Finds the objects and assets that a text refers to. Without it, references are skipped, except for assets whose
// members are in the text itself.
class JsonReferences {
public:
    virtual void Read(JsonReader& in, const Type& type, void* reference) = 0;
    // Called for a member that isn't a saved field; `in.key()` is its name. Returns false if the value wasn't read.
    virtual bool ReadOther(JsonReader& in, const Type& type, void* object) { return false; }
    // Called for a value whose class has no description.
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
