#include "tools/packing/GltfFile.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Base64.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/Files.h"
#include "engine/json/Json.h"
#include "engine/text/Text.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

// ---- members of JSON objects

namespace {

[[noreturn]] void FailMember(std::string_view key) {
    throw FormatError(fmt::format("\"{}\" has a value of the wrong type", key));
}

constexpr size_t largestCount = 1u << 28;
constexpr size_t mostZeros = 1u << 20;  // elements that take no bytes in the file

std::optional<Bytes> FromDataAddress(std::string_view address) {
    if (!address.starts_with("data:")) return std::nullopt;
    size_t start = address.find(";base64,");
    if (start == address.npos) throw FormatError("a data URI that is not base64");
    return FromBase64(address.substr(start + 8));
}

}  // namespace

int64_t IntOf(const json::object& object, std::string_view key, int64_t otherwise) {
    const json::value* value = object.if_contains(key);
    if (!value) return otherwise;
    if (!value->is_int64() || value->get_int64() < 0) FailMember(key);
    return value->get_int64();
}

double NumberOf(const json::object& object, std::string_view key, double otherwise) {
    const json::value* value = object.if_contains(key);
    if (!value) return otherwise;
    if (!value->is_number()) FailMember(key);
    return value->to_number<double>();
}

std::string TextOf(const json::object& object, std::string_view key) {
    const json::value* value = object.if_contains(key);
    if (!value) return {};
    if (!value->is_string()) FailMember(key);
    return std::string(value->get_string());
}

std::vector<float> NumbersOf(const json::object& object, std::string_view key, std::vector<float> otherwise) {
    const json::array* list = ArrayOf(object, key);
    if (!list) return otherwise;
    if (list->size() != otherwise.size()) FailMember(key);
    for (size_t i = 0; i < otherwise.size(); ++i) {
        if (!(*list)[i].is_number()) FailMember(key);
        otherwise[i] = (*list)[i].to_number<float>();
    }
    return otherwise;
}

const json::object* ObjectOf(const json::object& object, std::string_view key) {
    const json::value* value = object.if_contains(key);
    if (value && !value->is_object()) FailMember(key);
    return value ? &value->get_object() : nullptr;
}

const json::array* ArrayOf(const json::object& object, std::string_view key) {
    const json::value* value = object.if_contains(key);
    if (value && !value->is_array()) FailMember(key);
    return value ? &value->get_array() : nullptr;
}

json::array ToJson(std::initializer_list<float> numbers) {
    json::array list;
    for (float number : numbers)
        // converts by way of a text, so that 0.1f is written as 0.1 and not as 0.10000000149
        list.push_back(double(std::strtod(fmt::format("{}", number).c_str(), nullptr)));
    return list;
}

// ---- reading the glTF file

GltfFile::GltfFile(ByteView file, std::string place, ReadBeside readBeside)
    : place_(std::move(place)), name_(fs::path(place_).stem().string()) {
    std::string_view text = AsText(file);
    Bytes inside;
    if (text.starts_with("glTF")) {
        BinaryReader in(file, place_);
        in.Read<uint32_t>();  // "glTF"
        if (in.Read<uint32_t>() == 1) RefuseFirstVersion();
        in.Read<uint32_t>();  // length
        while (in.left() >= 8) {
            uint32_t length = in.Read<uint32_t>(), kind = in.Read<uint32_t>();
            ByteView chunk = in.ReadBytes(length);
            if (kind == 0x4e4f534a) text = AsText(chunk);                       // "JSON"
            if (kind == 0x004e4942) inside.assign(chunk.begin(), chunk.end());  // "BIN"
        }
    }
    json::value document = ParseJson(text, place_);
    if (!document.is_object()) Fail("not a glTF document");
    root_ = std::move(document.get_object());
    const json::object* asset = ObjectOf(root_, "asset");
    if (asset && TextOf(*asset, "version").starts_with("1.")) RefuseFirstVersion();
    CheckExtensions();
    for (size_t i = 0; i < List("buffers").size(); ++i) {
        std::string address = TextOf(Item("buffers", int64_t(i)), "uri");
        std::optional<Bytes> held = FromDataAddress(address);
        buffers_.push_back(held              ? std::move(*held)
                           : address.empty() ? inside
                                             : readBeside(UnescapeUrl(address, false)));
    }
}

void GltfFile::RefuseFirstVersion() const {
    Fail("the model is in the format glTF 1.0; export it as glTF 2.0");
}

void GltfFile::CheckExtensions() const {
    json::array needed = List("extensionsRequired");
    // Some optimisers don't mark this one as required, although it holds all but one of the repeated parts of a model.
    if (const json::value copies = "EXT_mesh_gpu_instancing";
        std::ranges::count(List("extensionsUsed"), copies) && !std::ranges::count(needed, copies))
        needed.push_back(copies);
    for (const json::value& each : needed) {
        const std::string_view name = each.is_string() ? std::string_view(each.get_string()) : "";
        if (name.find("compression") != name.npos || name == "KHR_texture_basisu" || name == "EXT_texture_webp")
            Fail(fmt::format("the model is compressed ({}); export it without compression", name));
        if (!name.starts_with("KHR_materials_") && name != "KHR_texture_transform" && name != "KHR_mesh_quantization")
            LogWarning(
                "{}: parts of the model may be missing, since it is exported with {}, which the packer can't read",
                place_, name);
    }
}

void GltfFile::Fail(std::string_view what) const {
    throw FormatError(fmt::format("{}: {}", place_, what));
}

const json::array& GltfFile::List(std::string_view member) const {
    static const json::array none;
    const json::array* list = ArrayOf(root_, member);
    return list ? *list : none;
}

const json::object& GltfFile::Item(std::string_view list, int64_t index) const {
    const json::array& items = List(list);
    if (index < 0 || size_t(index) >= items.size() || !items[size_t(index)].is_object())
        Fail(fmt::format("\"{}\" has no object at index {}", list, index));
    return items[size_t(index)].get_object();
}

ByteView GltfFile::View(int64_t index) const {
    const json::object& view = Item("bufferViews", index);
    int64_t buffer = IntOf(view, "buffer"), offset = IntOf(view, "byteOffset", 0),
            length = IntOf(view, "byteLength", 0);
    if (buffer < 0 || size_t(buffer) >= buffers_.size()) Fail("a buffer view refers to a buffer that doesn't exist");
    ByteView bytes = buffers_[size_t(buffer)];
    if (size_t(offset) > bytes.size() || size_t(length) > bytes.size() - size_t(offset))
        Fail("a buffer view ends beyond its buffer");
    return bytes.subspan(size_t(offset), size_t(length));
}

static size_t ComponentSize(int64_t component) {
    switch (component) {
        case 5120:
        case 5121:
            return 1;
        case 5122:
        case 5123:
            return 2;
        case 5125:
        case 5126:
            return 4;
        default:
            return 0;
    }
}

GltfFile::Source GltfFile::Find(int64_t index) const {
    const json::object& accessor = Item("accessors", index);
    if (accessor.contains("sparse")) Fail("sparse accessors aren't supported");
    static const std::map<std::string, size_t> widths{
        {"SCALAR", 1}, {"VEC2", 2}, {"VEC3", 3}, {"VEC4", 4}, {"MAT4", 16}};
    auto width = widths.find(TextOf(accessor, "type"));
    int64_t component = IntOf(accessor, "componentType"), count = IntOf(accessor, "count", 0);
    size_t size = ComponentSize(component);
    if (width == widths.end() || size == 0) Fail("an accessor has an unknown type");
    if (size_t(count) > largestCount) Fail("an accessor has too many elements");
    Source source{{}, size_t(count), width->second, size * width->second, component, false};
    if (const json::value* normalized = accessor.if_contains("normalized"))
        source.normalized = normalized->is_bool() && normalized->get_bool();
    if (!accessor.contains("bufferView")) {  // optimisers leave out numbers that are all 0
        static constexpr std::array<uint8_t, 64> zeros{};
        if (source.count > mostZeros) Fail("an accessor has too many elements");
        source.stride = 0;
        source.bytes = zeros;
        return source;
    }
    const json::object& view = Item("bufferViews", IntOf(accessor, "bufferView"));
    source.stride = std::max(source.stride, size_t(IntOf(view, "byteStride", 0)));
    ByteView bytes = View(IntOf(accessor, "bufferView"));
    size_t offset = size_t(IntOf(accessor, "byteOffset", 0));
    size_t needed = source.count ? (source.count - 1) * source.stride + size * source.width : 0;
    if (source.stride > bytes.size() + size * source.width || offset > bytes.size() || needed > bytes.size() - offset)
        Fail("an accessor ends beyond its buffer view");
    source.bytes = bytes.subspan(offset, needed);
    return source;
}

// Reads a number of any component type. A double can hold them all exactly.
static double Component(int64_t component, const uint8_t* at) {
    auto read = [at]<class T>(T value) {
        std::memcpy(&value, at, sizeof(T));
        return double(value);
    };
    switch (component) {
        case 5120:
            return read(int8_t());
        case 5121:
            return read(uint8_t());
        case 5122:
            return read(int16_t());
        case 5123:
            return read(uint16_t());
        case 5125:
            return read(uint32_t());
        default:
            return read(float());
    }
}

std::vector<float> GltfFile::Floats(int64_t accessor, size_t width) const {
    Source source = Find(accessor);
    if (source.width != width)
        Fail(fmt::format("an accessor has {} numbers for each element, expected {}", source.width, width));
    double scale = !source.normalized         ? 1
                   : source.component == 5120 ? 127
                   : source.component == 5121 ? 255
                   : source.component == 5122 ? 32767
                                              : 65535;
    std::vector<float> numbers;
    numbers.reserve(source.count * width);
    for (size_t i = 0; i < source.count; ++i)
        for (size_t n = 0; n < width; ++n) {
            double number = Component(source.component,
                                      source.bytes.data() + i * source.stride + n * ComponentSize(source.component));
            numbers.push_back(float(std::max(number / scale, source.normalized ? -1.0 : -HUGE_VAL)));
        }
    return numbers;
}

std::vector<int> GltfFile::Indices(int64_t accessor) const {
    Source source = Find(accessor);
    if (source.width != 1 || source.component == 5126) Fail("indices must be integers");
    std::vector<int> indices;
    indices.reserve(source.count);
    for (size_t i = 0; i < source.count; ++i) {
        double index = Component(source.component, source.bytes.data() + i * source.stride);
        if (index < 0 || index > std::numeric_limits<int>::max()) Fail("an index is out of range");
        indices.push_back(int(index));
    }
    return indices;
}

std::optional<Bytes> GltfFile::ImageBytes(const json::object& image) const {
    std::string address = TextOf(image, "uri");
    if (!address.empty()) return FromDataAddress(address);
    ByteView bytes = View(IntOf(image, "bufferView"));
    return Bytes(bytes.begin(), bytes.end());
}

}  // namespace packing
