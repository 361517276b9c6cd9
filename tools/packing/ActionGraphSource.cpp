#include "tools/packing/ActionGraphSource.h"

#include "client/action/ActionKind.h"
#include "client/action/Composites.h"
#include "client/steps/StepTypes.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryWriter.h"
#include "engine/json/Records.h"

namespace packing {

using namespace engine;
using namespace client;
using TypeIndex = ActionDefine::TypeIndex;

namespace {

// Collects the records of one list. The file stores their number first, then the records.
class Counted {
public:
    BinaryWriter out;
    void Add(JsonReader& in) {
        if (++count_ > 255) in.Fail("more than 255 entries of one kind, the limit of graph files,");
    }
    void WriteTo(BinaryWriter& file) const {
        file.Write<uint8_t>(uint8_t(count_));
        file.WriteBytes(out.bytes());
    }

private:
    int count_ = 0;
};

struct WriteSetting {
    Counted& items;
    JsonReader& in;

    BinaryWriter& Next(TypeIndex type) const {
        items.Add(in);
        items.out.Write<uint8_t>(uint8_t(type));
        return items.out;
    }
    // In graph files, the byte 0 means true.
    void operator()(bool value) const { Next(TypeIndex::eTypeBool).Write<bool>(!value); }
    void operator()(int32_t value) const { Next(TypeIndex::eTypeInt32).Write<int32_t>(value); }
    void operator()(int64_t value) const { Next(TypeIndex::eTypeLong).Write<int64_t>(value); }
    void operator()(float value) const { Next(TypeIndex::eTypeFloat).Write<float>(value); }
    void operator()(const std::string& value) const { Next(TypeIndex::eTypeString).WriteText(value); }
    void operator()(const Vec3& value) const { Floats(Next(TypeIndex::eTypeVector3), {value.x, value.y, value.z}); }
    void operator()(const Vec4& value) const {
        Floats(Next(TypeIndex::eTypeVector4), {value.x, value.y, value.z, value.w});
    }
    void operator()(const Color& value) const { (*this)(Vec4{value.r, value.g, value.b, value.a}); }
    void operator()(const std::vector<int32_t>& value) const {
        BinaryWriter& out = Next(TypeIndex::eTypeInt32List);
        out.Write<int32_t>(int32_t(value.size()));
        for (int32_t each : value) out.Write<int32_t>(each);
    }
    void operator()(const AnimationCurve& curve) const {
        BinaryWriter& out = Next(TypeIndex::eTypeAnimationCurve);
        out.Write<int32_t>(int32_t(curve.keys.size()));
        if (curve.keys.empty()) return;
        out.Write<int32_t>(int32_t(curve.preWrapMode));
        out.Write<int32_t>(int32_t(curve.postWrapMode));
        for (const Keyframe& key : curve.keys) {
            Floats(out, {key.time, key.value, key.inTangent, key.outTangent, key.inWeight, key.outWeight});
            out.Write<int32_t>(int32_t(key.weightedMode));
        }
    }
    static void Floats(BinaryWriter& out, std::initializer_list<float> values) {
        for (float value : values) out.Write<float>(value);
    }
};

template <class T>
ActionValue ReadAs(JsonReader& in) {
    T value{};
    ReadJson(in, TypeOf<T>(), &value);
    return value;
}

ActionValue ReadValue(JsonReader& in, TypeIndex type) {
    switch (type) {
        case TypeIndex::eTypeInt32:
            return ReadAs<int32_t>(in);
        case TypeIndex::eTypeBool:
            return ReadAs<bool>(in);
        case TypeIndex::eTypeFloat:
            return ReadAs<float>(in);
        case TypeIndex::eTypeString:
            return ReadAs<std::string>(in);
        case TypeIndex::eTypeVector3:
            return ReadAs<Vec3>(in);
        case TypeIndex::eTypeLong:
            return ReadAs<int64_t>(in);
        case TypeIndex::eTypeInt32List:
            return ReadAs<std::vector<int32_t>>(in);
        default:
            in.ReadNull();  // scene objects can't be written in a file, only set at run time
            return {};
    }
}

int FindSlot(const JsonReader& in, const std::string& name) try {
    return ActionDefine::GetSharedVariablesIndex(name);
} catch (const KeyNotFound& error) {
    in.Fail(error.what());
}
int ReadSlot(const JsonReader& in, const std::string& name, TypeIndex type) {
    const int slot = FindSlot(in, name);
    if (ActionDefine::GetSharedVariablesType(slot) == type) return slot;
    in.Fail(fmt::format("the slot \"{}\" holds another type of value", name));
}

class NodeWriter {
public:
    NodeWriter(JsonReader& in, std::string_view name) {
        const std::optional<int64_t> type = TypeOf<ActionType>().EnumValue(name);
        const ActionKind* found = type ? ActionKind::Find(ActionType(*type)) : nullptr;
        if (!found) in.Fail(fmt::format("\"{}\" is not a known node", name));
        type_ = uint16_t(*type);
        kind_ = *found;
        node_ = kind_.make();
        variables_.resize(kind_.variables.size());
        if (in.Peek() == JsonReader::Kind::List)
            ReadChildren(in);
        else
            ReadMembers(in);
        kind_.ForEachSetting(*node_, WriteSetting{items_, in});
    }

    void WriteTo(BinaryWriter& out) const {
        out.Write<uint16_t>(type_);
        items_.WriteTo(out);
        out.Write<uint8_t>(uint8_t(variables_.size()));
        for (const Variable& variable : variables_) out.Write<int32_t>(variable.slot);
        const auto hasOwn = [](const Variable& variable) { return variable.own.has_value(); };
        out.Write<uint8_t>(uint8_t(std::count_if(variables_.begin(), variables_.end(), hasOwn)));
        for (size_t i = 0; i < variables_.size(); ++i) {
            if (!variables_[i].own) continue;
            out.Write<int32_t>(int32_t(i));
            ActionData::WriteValue(out, *variables_[i].own);
        }
        children_.WriteTo(out);
    }

private:
    struct Variable {
        int slot = -1;  // -1: the variable isn't in a slot
        std::optional<ActionValue> own;
    };

    void ReadMembers(JsonReader& in) {
        in.BeginObject();
        while (in.NextMember()) {
            const std::string name(in.key());
            if (name == "children")
                ReadChildren(in);
            else if (!ReadVariable(in, name) && !ReadSetting(in, name))
                in.Fail(fmt::format("\"{}\" is not a member of {} nodes", name, TypeOf<ActionType>().EnumName(type_)));
        }
    }

    bool ReadVariable(JsonReader& in, const std::string& name) {
        for (size_t i = 0; i < kind_.variables.size(); ++i) {
            const ActionKind::Variable& variable = kind_.variables[i];
            if (variable.name != name) continue;
            const std::string_view text = in.Skip();
            JsonReader value = in.At(text);
            if (text.starts_with("\"#"))
                variables_[i].slot = ReadSlot(in, std::string(value.ReadText()), variable.type);
            else
                variables_[i].own = ReadValue(value, variable.type);
            return true;
        }
        return false;
    }

    bool ReadSetting(JsonReader& in, const std::string& name) {
        for (const ActionKind::Setting& setting : kind_.settings) {
            if (setting.name != name) continue;
            ReadJson(in, *setting.type, ActionKind::At(*node_, setting.offset));
            return true;
        }
        return false;
    }

    void ReadChildren(JsonReader& in) {
        in.BeginList();
        while (in.NextItem()) {
            in.BeginObject();
            while (in.NextMember()) {
                children_.Add(in);
                NodeWriter(in, std::string(in.key())).WriteTo(children_.out);
            }
        }
    }

    uint16_t type_ = 0;
    ActionKind kind_;
    std::unique_ptr<Action> node_;
    std::vector<Variable> variables_;
    Counted items_, children_;
};

}  // namespace

Bytes WriteActionGraph(std::string_view json, const std::string& source) {
    RegisterComposites();
    RegisterStepTypes();
    JsonReader in(json, source);
    Counted defaults;
    std::optional<NodeWriter> root;
    in.BeginObject();
    while (in.NextMember()) {
        const std::string name(in.key());
        if (!name.starts_with("#")) {
            if (root) in.Fail("a second root node");
            root.emplace(in, name);
            continue;
        }
        const int slot = FindSlot(in, name);
        defaults.Add(in);
        defaults.out.Write<int32_t>(slot);
        ActionData::WriteValue(defaults.out, ReadValue(in, ActionDefine::GetSharedVariablesType(slot)));
    }
    in.End();
    if (!root) throw FormatError(source + ": the graph has no node");
    BinaryWriter out;
    defaults.WriteTo(out);
    root->WriteTo(out);
    out.Write<int64_t>(0);
    out.WriteText("");
    return out.Take();
}

// Warns of a step that shows the creature again after another one has hidden it. Such a step starts with its graph,
// wherever it is in it, so it has no effect on what is hidden later.
static void TellFadesInTooLate(std::string_view json, const std::string& source) {
    for (const std::string_view out : {"\"FadeOutShader\"", "\"DissolveShader\""})
        for (const std::string_view in : {"\"FadeInShader\"", "\"ReappearShader\""}) {
            const size_t last = json.rfind(in);
            if (last != json.npos && json.find(out) < last)
                LogWarning(
                    "{}: {} starts with the graph and not after {}, so the creature stays invisible; use two graphs",
                    source, in, out);
        }
}

void ConvertActionGraph(PackedAsset& asset, const std::string& source) {
    if (asset.kind != "action") return;
    TellFadesInTooLate(AsText(asset.bytes), source);
    asset.bytes = WriteActionGraph(AsText(asset.bytes), source);
    BecomeText(asset);
}

}  // namespace packing
