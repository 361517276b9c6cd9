// Reads numbers and images from a glTF file. All offsets and sizes are checked against the available bytes.
#pragma once

#include <boost/json.hpp>

#include "engine/files/Bytes.h"

namespace packing {

class GltfFile {
public:
    using ReadBeside = std::function<engine::Bytes(const std::string&)>;
    GltfFile(engine::ByteView file, std::string place, ReadBeside readBeside);

    const std::string& place() const { return place_; }
    const std::string& name() const { return name_; }  // name of the model
    const boost::json::object& root() const { return root_; }
    // Returns a list of the root object; it is empty if the member is missing.
    const boost::json::array& List(std::string_view member) const;
    // Returns an item of one of the root object's lists, such as "meshes". Throws if it doesn't exist.
    const boost::json::object& Item(std::string_view list, int64_t index) const;

    // Returns all numbers of an accessor, `width` for each element. Normalised numbers are scaled to [0, 1] or [-1, 1].
    std::vector<float> Floats(int64_t accessor, size_t width) const;
    std::vector<int> Indices(int64_t accessor) const;
    // Returns the bytes of an embedded image, or nothing if "uri" names a separate file.
    std::optional<engine::Bytes> ImageBytes(const boost::json::object& image) const;

    [[noreturn]] void Fail(std::string_view what) const;

private:
    struct Source {
        engine::ByteView bytes;  // the accessor's data, from its first element on
        size_t count, width, stride;
        int64_t component;
        bool normalized;
    };
    [[noreturn]] void RefuseFirstVersion() const;
    void CheckExtensions() const;  // those without which the model can't be read
    Source Find(int64_t accessor) const;
    engine::ByteView View(int64_t index) const;

    std::string place_, name_;
    boost::json::object root_;
    std::vector<engine::Bytes> buffers_;
};

// Return a member, or a default if it is missing. Throw if it has another type.
int64_t IntOf(const boost::json::object& object, std::string_view key, int64_t otherwise = -1);
double NumberOf(const boost::json::object& object, std::string_view key, double otherwise);
std::string TextOf(const boost::json::object& object, std::string_view key);
std::vector<float> NumbersOf(const boost::json::object& object, std::string_view key, std::vector<float> otherwise);
const boost::json::object* ObjectOf(const boost::json::object& object, std::string_view key);
const boost::json::array* ArrayOf(const boost::json::object& object, std::string_view key);
boost::json::array ToJson(std::initializer_list<float> numbers);

}  // namespace packing
