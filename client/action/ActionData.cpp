/*
 * Reads the nodes of a graph file into a tree of records, converts single variable values in both
 * directions, and hands out a record's settings. `ReadAction` calls itself for the children, while
 * `ReadData` sorts the tagged settings into one list per storage type. `ActionItems` later walks
 * these lists with a separate position for each. Vectors and curves are split into plain numbers
 * on the way in, so the code that stores them and the code that reassembles them must agree on
 * number and order.
 */
#include "client/action/ActionData.h"

#include "client/action/ActionDefine.h"
#include "engine/core/Type.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"

namespace client {

using TypeIndex = ActionDefine::TypeIndex;

namespace {

// The root has depth 0, so depth 64 is still accepted and 65 throws. This bounds the recursion
// when a file is damaged.
constexpr int deepest = 64;  // maximum depth of nested nodes
// Six floats and one 32-bit integer: 6 * 4 + 4 = 28 bytes.
constexpr int curveKeySize = 28;

std::vector<int32_t> ReadInts(BinaryReader& in) {
    std::vector<int32_t> values(in.ReadCount(sizeof(int32_t)));
    in.ReadArray(std::span(values));
    return values;
}

Vec3 ReadVector(BinaryReader& in) {
    // The declarations are executed from left to right, which keeps the reads in file order. As
    // arguments of a function call, they would have no fixed order.
    const float x = in.Read<float>(), y = in.Read<float>(), z = in.Read<float>();
    return {x, y, z};
}

[[noreturn]] void FailUnknown(const BinaryReader& in, uint8_t tag) {
    std::string name = TypeOf<TypeIndex>().EnumName(tag);
    throw FormatError(fmt::format("{}: unknow data type {}", in.name(), name.empty() ? std::to_string(tag) : name));
}

}  // namespace

void ActionData::ReadAction(BinaryReader& in, int depth) {
    if (depth > deepest) throw FormatError(fmt::format("{}: nodes stand more than {} deep", in.name(), deepest));
    type = ActionType(in.Read<uint16_t>());
    // This count and the three below are single bytes, so each is at most 255.
    for (int i = in.Read<uint8_t>(); i > 0; --i) ReadData(in);
    sharedVariables.resize(in.Read<uint8_t>());
    in.ReadArray(std::span(sharedVariables));
    for (int i = in.Read<uint8_t>(); i > 0; --i) {
        // This is the variable's position in the node's list, not its slot.
        const int32_t index = in.Read<int32_t>();
        if (nonSharedVariables.Find(index))
            throw DuplicateKey(fmt::format("{}: a node has two private values for its variable {}", in.name(), index));
        nonSharedVariables.Set(index, ReadValue(in));
    }
    children.resize(in.Read<uint8_t>());
    for (ActionDataPtr& child : children) {
        // The parent owns the child before it is read, so an exception further down releases the
        // whole partial tree.
        child = new ActionData;
        child->ReadAction(in, depth + 1);
    }
}

void ActionData::ReadData(BinaryReader& in) {
    auto floats = [&](int count) {
        for (; count > 0; --count) floatdata.push_back(in.Read<float>());
    };
    const uint8_t tag = in.Read<uint8_t>();
    switch (TypeIndex(tag)) {
        case TypeIndex::eTypeInt32:
            int32data.push_back(in.Read<int32_t>());
            break;
        case TypeIndex::eTypeBool:
            // Flags join the integers, so `ReadBool` and `ReadInt32` advance the same position.
            int32data.push_back(in.Read<bool>());
            break;
        case TypeIndex::eTypeFloat:
            floats(1);
            break;
        case TypeIndex::eTypeString:
            stringdata.emplace_back(in.ReadText());
            break;
        case TypeIndex::eTypeVector3:
            floats(3);
            break;
        case TypeIndex::eTypeLong:
            longdata.push_back(in.Read<int64_t>());
            break;
        case TypeIndex::eTypeInt32List:
            intListdata.push_back(ReadInts(in));
            break;
        case TypeIndex::eTypeVector4:
            floats(4);
            break;
        case TypeIndex::eTypeAnimationCurve: {
            // A curve is spread over two lists. With two keys, the integers are the count 2, two
            // wrap modes and two weighted modes, and there are 12 floats. An empty curve leaves
            // just a 0. `ReadAnimationCurve` relies on this layout.
            const uint32_t keys = in.ReadCount(curveKeySize);
            int32data.push_back(int32_t(keys));
            if (keys == 0) break;
            int32data.push_back(in.Read<int32_t>());
            int32data.push_back(in.Read<int32_t>());
            for (uint32_t i = 0; i < keys; ++i) {
                floats(6);
                int32data.push_back(in.Read<int32_t>());
            }
            break;
        }
        default:
            // The length of an unknown setting isn't known either, so it can't be skipped. Object
            // tags end here too, although `ReadValue` accepts them.
            FailUnknown(in, tag);
    }
}

ActionValue ActionData::ReadValue(BinaryReader& in) {
    const uint8_t tag = in.Read<uint8_t>();
    switch (TypeIndex(tag)) {
        case TypeIndex::eTypeInt32:
            return in.Read<int32_t>();
        case TypeIndex::eTypeBool:
            return in.Read<bool>();
        case TypeIndex::eTypeFloat:
            return in.Read<float>();
        case TypeIndex::eTypeString:
            return std::string(in.ReadText());
        case TypeIndex::eTypeVector3:
            return ReadVector(in);
        case TypeIndex::eTypeLong:
            return in.Read<int64_t>();
        case TypeIndex::eTypeInt32List:
            return ReadInts(in);
        case TypeIndex::eTypeGameObject:
            // Nothing follows the tag of an object. The result is the empty value, for which
            // `WriteValue` writes this same tag.
            return {};
        default:
            FailUnknown(in, tag);
    }
}

// The counterpart of `ReadValue`: the tag comes first, then the value in the form that is read
// there. A change to one needs the same change in the other.
void ActionData::WriteValue(BinaryWriter& out, const ActionValue& value) {
    auto tag = [&](TypeIndex type) { out.Write<uint8_t>(uint8_t(type)); };
    if (auto* number = std::get_if<int32_t>(&value)) {
        tag(TypeIndex::eTypeInt32);
        out.Write<int32_t>(*number);
    } else if (auto* flag = std::get_if<bool>(&value)) {
        tag(TypeIndex::eTypeBool);
        out.Write<bool>(*flag);
    } else if (auto* fraction = std::get_if<float>(&value)) {
        tag(TypeIndex::eTypeFloat);
        out.Write<float>(*fraction);
    } else if (auto* text = std::get_if<std::string>(&value)) {
        tag(TypeIndex::eTypeString);
        out.WriteText(*text);
    } else if (auto* vector = std::get_if<Vec3>(&value)) {
        tag(TypeIndex::eTypeVector3);
        for (float each : {vector->x, vector->y, vector->z}) out.Write<float>(each);
    } else if (auto* number64 = std::get_if<int64_t>(&value)) {
        tag(TypeIndex::eTypeLong);
        out.Write<int64_t>(*number64);
    } else if (auto* list = std::get_if<std::vector<int32_t>>(&value)) {
        tag(TypeIndex::eTypeInt32List);
        // The count precedes the elements, as `ReadInts` expects.
        out.Write<int32_t>(int32_t(list->size()));
        for (int32_t each : *list) out.Write<int32_t>(each);
    } else if (value.index() == 0) {
        tag(TypeIndex::eTypeGameObject);
    } else {
        throw BadArgument("scene objects can't be written into a graph file");
    }
}

// ---- reading a node's settings

Vec3 ActionItems::ReadVector3() {
    const float x = ReadFloat(), y = ReadFloat(), z = ReadFloat();
    return {x, y, z};
}
Vec4 ActionItems::ReadVector4() {
    const float x = ReadFloat(), y = ReadFloat(), z = ReadFloat(), w = ReadFloat();
    return {x, y, z, w};
}
Color ActionItems::ReadColor() {
    const Vec4 color = ReadVector4();
    return {color.x, color.y, color.z, color.w};
}

AnimationCurve ActionItems::ReadAnimationCurve() {
    AnimationCurve curve;
    const int32_t keys = ReadInt32();
    // No wrap modes are stored for an empty curve. Reading them anyway would consume integers of
    // the next setting.
    if (keys == 0) return curve;
    curve.preWrapMode = WrapMode(ReadInt32());
    curve.postWrapMode = WrapMode(ReadInt32());
    for (int32_t i = 0; i < keys; ++i) {
        Keyframe key;
        // The order of the floats is that of the file. The weighted mode comes from the integers,
        // so it is read separately.
        for (float* value : {&key.time, &key.value, &key.inTangent, &key.outTangent, &key.inWeight, &key.outWeight})
            *value = ReadFloat();
        key.weightedMode = WeightedMode(ReadInt32());
        curve.keys.push_back(key);
    }
    return curve;
}

// `kind` is the type of the list that ran out, so a missing flag is reported as an integer and a
// missing vector as a float.
void ActionItems::ThrowPastTheEnd(const std::type_info& kind) const {
    throw PastTheEnd(fmt::format("the graph file has too few settings for the {} node: a {} is missing",
                                 TypeOf<ActionType>().EnumName(int64_t(data_.type)), engine::NameOf(kind)));
}

// ---- variables

void ThrowWrongActionValue(size_t present, size_t wanted) {
    // The position in this list is the index in the variant: present 4 and wanted 1 give "holds a
    // text, not a number". The assertion below notices a missing name, but not a wrong order.
    static constexpr const char* names[] = {"nothing", "a number",       "a flag", "a fraction", "a text",
                                            "a point", "a large number", "a list", "an object",  "a list of objects"};
    static_assert(std::size(names) == std::variant_size_v<ActionValue>);
    throw WrongType(fmt::format("a graph's variable holds {}, not {}", names[present], names[wanted]));
}

}  // namespace client
