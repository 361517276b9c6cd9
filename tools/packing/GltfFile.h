// The parts of a glTF file that hold numbers, with every place and size tested against the bytes that are there.
#pragma once

#include <boost/json.hpp>

#include "engine/files/Bytes.h"

namespace packing {

class GltfFile {
public:
    using ReadBeside = std::function<engine::Bytes(const std::string&)>;
    GltfFile(engine::ByteView file, std::string place, ReadBeside readBeside);

    const std::string& place() const { return place_; }
    const std::string& name() const { return name_; }  // the model's
    const boost::json::object& root() const { return root_; }
    // The items of a list of the root; none when it is missing.
    const boost::json::array& List(std::string_view member) const;
    // Item `index` of such a list.
    const boost::json::object& Item(std::string_view list, int64_t index) const;

    // All numbers of an accessor, normalised ones as 0 to 1 or -1 to 1; `width` of them for each element.
    std::vector<float> Floats(int64_t accessor, size_t width) const;
    std::vector<int> Indices(int64_t accessor) const;
    // A picture's bytes; none when it lies in a file of its own, whose name is in "uri".
    std::optional<engine::Bytes> ImageBytes(const boost::json::object& image) const;

    [[noreturn]] void Fail(std::string_view what) const;

private:
    struct Source {
        engine::ByteView bytes;  // from the accessor's first element on
        size_t count, width, stride;
        int64_t component;
        bool normalized;
    };
    Source Find(int64_t accessor) const;
    engine::ByteView View(int64_t index) const;

    std::string place_, name_;
    boost::json::object root_;
    std::vector<engine::Bytes> buffers_;
};

// Members with a default; a member of another kind throws.
int64_t IntOf(const boost::json::object& object, std::string_view key, int64_t otherwise = -1);
double NumberOf(const boost::json::object& object, std::string_view key, double otherwise);
std::string TextOf(const boost::json::object& object, std::string_view key);
std::vector<float> NumbersOf(const boost::json::object& object, std::string_view key, std::vector<float> otherwise);
const boost::json::object* ObjectOf(const boost::json::object& object, std::string_view key);
const boost::json::array* ArrayOf(const boost::json::object& object, std::string_view key);

}  // namespace packing
