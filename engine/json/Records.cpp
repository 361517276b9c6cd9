#include "engine/json/Records.h"

#include "engine/core/Asset.h"
#include "engine/core/Errors.h"
#include "engine/json/Json.h"
#include "engine/math/Quat.h"
#include "engine/text/Text.h"

namespace engine {
namespace {

using Kind = Type::Kind;

// ---- reading records from JSON

class Reader {
public:
    Reader(JsonReader& in, JsonReferences* references) : in_(in), references_(references) {}

    void Read(const Type& type, void* value) {
        if (type.kind != Kind::Any && in_.Peek() == JsonReader::Kind::Null) {
            in_.ReadNull();
            Empty(type, value);
            return;
        }
        switch (type.kind) {
            case Kind::Bool:
                *static_cast<bool*>(value) = in_.ReadBool();
                break;
            case Kind::Int8:
                ReadWhole<int8_t>(value);
                break;
            case Kind::UInt8:
                ReadWhole<uint8_t>(value);
                break;
            case Kind::Int16:
                ReadWhole<int16_t>(value);
                break;
            case Kind::UInt16:
                ReadWhole<uint16_t>(value);
                break;
            case Kind::Int32:
                ReadWhole<int32_t>(value);
                break;
            case Kind::UInt32:
                ReadWhole<uint32_t>(value);
                break;
            case Kind::Int64:
                ReadWhole<int64_t>(value);
                break;
            case Kind::UInt64:
                *static_cast<uint64_t*>(value) = in_.ReadUnsigned();
                break;
            case Kind::Float:
                *static_cast<float*>(value) = static_cast<float>(in_.ReadDouble());
                break;
            case Kind::Double:
                *static_cast<double*>(value) = in_.ReadDouble();
                break;
            case Kind::Text:
                static_cast<std::string*>(value)->assign(in_.ReadText());
                break;
            case Kind::Enum:
                ReadEnum(type, value);
                break;
            case Kind::Any:
                *static_cast<Variant*>(value) = ReadAny();
                break;
            case Kind::Class:
                in_.Peek() == JsonReader::Kind::List ? ReadComponents(type, value) : ReadMembers(type, value);
                break;
            case Kind::List:
                ReadList(type, value);
                break;
            case Kind::Map:
                ReadMap(type, value);
                break;
            case Kind::Optional:
                Read(*type.element, type.access->emplace(value));
                break;
            case Kind::Owner:
            case Kind::Shared:
                ReadPointee(type, value);
                break;
            case Kind::Strong:
                references_ ? references_->Read(in_, type, value) : ReadAsset(type, value);
                break;
            case Kind::Reference:
                references_ ? references_->Read(in_, type, value) : void(in_.Skip());
                break;
            case Kind::Opaque:
                references_ ? references_->ReadUndescribed(in_, type, value) : void(in_.Skip());
                break;
        }
    }

private:
    static void Empty(const Type& type, void* value) {
        const ValueAccess& access = *type.access;
        switch (type.kind) {
            case Kind::Text:
                static_cast<std::string*>(value)->clear();
                break;
            case Kind::List:
            case Kind::Map:
                if (access.resize) access.resize(value, 0);
                break;
            case Kind::Optional:
            case Kind::Owner:
            case Kind::Shared:
                access.fill(value, nullptr);
                break;
            case Kind::Reference:
            case Kind::Strong:
                access.refer(value, nullptr);
                break;
            default:
                break;
        }
    }

    template <class Int>
    void ReadWhole(void* value) {
        int64_t number = in_.ReadInteger();
        if (!std::in_range<Int>(number)) in_.Fail(fmt::format("{} is not a valid {}", number, TypeOf<Int>().fullName));
        *static_cast<Int*>(value) = static_cast<Int>(number);
    }

    void ReadEnum(const Type& type, void* value) {
        if (in_.Peek() != JsonReader::Kind::Text) return Read(*type.element, value);
        std::string_view name = in_.ReadText();
        std::optional<int64_t> number = type.EnumValue(name);
        if (!number) in_.Fail(fmt::format("\"{}\" is not a valid {}", name, type.fullName));
        type.Set(value, *number);
    }

    // Members mostly come in the order of the class description, so the next one is guessed.
    void ReadMembers(const Type& type, void* object) {
        in_.BeginObject();
        size_t next = 0;
        const std::vector<FieldPlace>& fields = type.savedFields();
        while (in_.NextMember(next < fields.size() ? fields[next].name : std::string_view())) {
            if (next >= fields.size() || fields[next].name.data() != in_.key().data()) {
                next = 0;
                while (next < fields.size() && fields[next].name != in_.key()) ++next;
            }
            if (next == fields.size()) {
                if (type.Ignores(in_.key()) || !references_ || !references_->ReadOther(in_, type, object)) in_.Skip();
                continue;
            }
            const FieldPlace& field = fields[next++];
            Read(*field.type, static_cast<char*>(object) + field.offset);
        }
    }

    // Reads [1, 2, 3] as a vector, or as a rotation by three angles in degrees.
    void ReadComponents(const Type& type, void* value) {
        in_.BeginList();
        size_t next = 0;
        while (in_.NextItem()) {
            if (next == type.savedFields().size()) in_.Fail(fmt::format("more values than a {} has", type.fullName));
            const FieldPlace& field = type.savedFields()[next++];
            Read(*field.type, static_cast<char*>(value) + field.offset);
        }
        if (next == 3 && *type.info == typeid(Quat)) {
            Quat& rotation = *static_cast<Quat*>(value);
            rotation = Quat::Euler(rotation.x, rotation.y, rotation.z);
        }
    }

    void ReadList(const Type& type, void* list) {
        const ValueAccess& access = *type.access;
        // Lists of small elements, such as numbers, grow by several elements at once; the unused ones are removed at
        // the end.
        const bool isSmall = type.element->size <= sizeof(double);
        size_t count = 0, room = access.resize ? 0 : access.count(list);
        if (access.resize) access.resize(list, 0);
        in_.BeginList();
        while (in_.NextItem()) {
            if (count == room) {
                if (!access.resize) in_.Fail(fmt::format("more than {} values", room));
                access.resize(list, room = isSmall ? 2 * room + 4 : room + 1);
            }
            Read(*type.element, access.at(list, count++));
        }
        if (access.resize && count < room) access.resize(list, count);
    }

    void ReadMap(const Type& type, void* map) {
        type.access->resize(map, 0);
        std::string text;
        in_.BeginObject();
        while (in_.NextMember()) {
            if (type.key->kind == Kind::Text) {
                text = in_.key();
                Read(*type.element, type.access->insert(map, &text));
                continue;
            }
            alignas(8) char key[8] = {};
            if (type.key->kind == Kind::Enum && type.key->EnumValue(in_.key())) {
                type.key->Set(key, *type.key->EnumValue(in_.key()));
            } else {
                std::optional<int64_t> number = ParseNumber<int64_t>(in_.key());
                if (type.key->kind == Kind::UInt64) number = ParseNumber<uint64_t>(in_.key());
                bool isKey = number && type.key->kind <= Kind::Enum && type.key->size <= 8;
                if (isKey) type.key->Set(key, *number);
                if (!isKey || type.key->Get(key).As<int64_t>() != *number)
                    in_.Fail(fmt::format("the key \"{}\" is not a valid {}", in_.key(), type.key->fullName));
            }
            Read(*type.element, type.access->insert(map, key));
        }
    }

    void ReadPointee(const Type& type, void* holder) {
        const Type* made = type.element;
        bool named = made->isOpen;
        if (named) {
            in_.BeginObject();
            if (!in_.NextMember()) in_.Fail("an object without a class name");
            made = Type::Find(in_.key());
            if (!made || !made->Is(*type.element))
                in_.Fail(fmt::format("\"{}\" is not a known {}", in_.key(), type.element->fullName));
        }
        if (!made->make) in_.Fail(fmt::format("{} is only a base class", made->fullName));
        void* object = made->make();
        type.access->fill(holder, made->Upcast(object, *type.element));  // `holder` owns the object from here on
        Read(*made, object);
        if (named && in_.NextMember()) in_.Fail("a second class name for one object");
    }

    // Reads an asset whose members are in this text, and skips references to other assets. Used if there is no
    // JsonReferences that could find those.
    void ReadAsset(const Type& type, void* reference) {
        const Type* made = in_.Peek() == JsonReader::Kind::Object ? Type::Find(*type.target) : nullptr;
        if (!made || !made->make) return void(in_.Skip());
        void* object = made->make();
        const Strong<Asset> asset = static_cast<Asset*>(made->Upcast(object, TypeOf<Asset>()));
        type.access->refer(reference, asset.get());
        Read(*made, object);
    }

    Variant ReadAny() {
        switch (in_.Peek()) {
            case JsonReader::Kind::Null:
                in_.ReadNull();
                return {};
            case JsonReader::Kind::Bool:
                return in_.ReadBool();
            case JsonReader::Kind::Text:
                return in_.ReadText();
            case JsonReader::Kind::Number: {
                std::string_view text = in_.Skip();
                if (std::optional<int64_t> whole = ParseNumber<int64_t>(text))
                    return std::in_range<int32_t>(*whole) ? Variant(int32_t(*whole)) : Variant(*whole);
                if (std::optional<uint64_t> whole = ParseNumber<uint64_t>(text)) return *whole;
                return in_.At(text).ReadDouble();
            }
            case JsonReader::Kind::List: {
                Variant::List list;
                in_.BeginList();
                while (in_.NextItem()) list.push_back(ReadAny());
                return list;
            }
            case JsonReader::Kind::Object:
                return ReadAnyObject(in_.Skip());
        }
        return {};
    }

    // Reads {"object": "../Door"} as a reference to that object if there is a JsonReferences, and everything else as a
    // vector.
    Variant ReadAnyObject(std::string_view text) {
        JsonReader first = in_.At(text), in = in_.At(text);
        first.BeginObject();
        if (references_ && first.NextMember() && (first.key() == "object" || first.key() == "index")) {
            Ref<Object> object;
            references_->Read(in, TypeOf<Ref<Object>>(), &object);
            return object;
        }
        Vec3 vector;
        Reader(in, references_).ReadMembers(TypeOf<Vec3>(), &vector);
        return vector;
    }

    JsonReader& in_;
    JsonReferences* references_;
};

// ---- writing records as JSON

class RecordWriter {
public:
    std::string text;

    void Write(const Type& type, const void* value) {
        const ValueAccess& access = *type.access;
        switch (type.kind) {
            case Kind::Bool:
                text += *static_cast<const bool*>(value) ? "true" : "false";
                break;
            case Kind::Float:
                text += JsonNumber(*static_cast<const float*>(value));
                break;
            case Kind::Double:
                text += JsonNumber(*static_cast<const double*>(value));
                break;
            case Kind::UInt64:
                text += std::to_string(*static_cast<const uint64_t*>(value));
                break;
            case Kind::Enum:
                Write(*type.element, value);
                break;
            case Kind::Text:
                text += QuoteJson(*static_cast<const std::string*>(value));
                break;
            case Kind::Any:
                WriteAny(*static_cast<const Variant*>(value));
                break;
            case Kind::Class:
                WriteEach('{', '}', type.savedFields(), [&](const FieldPlace& field) {
                    text += fmt::format("\"{}\":", field.name);
                    Write(*field.type, static_cast<const char*>(value) + field.offset);
                });
                break;
            case Kind::List: {
                std::vector<void*> items(access.count(value));
                for (size_t i = 0; i < items.size(); ++i) items[i] = access.at(const_cast<void*>(value), i);
                WriteEach('[', ']', items, [&](void* item) { Write(*type.element, item); });
                break;
            }
            case Kind::Map: {
                std::vector<std::pair<const void*, void*>> entries;
                access.forEach(const_cast<void*>(value),
                               [&](const void* key, void* each) { entries.emplace_back(key, each); });
                WriteEach('{', '}', entries, [&](auto& entry) {
                    text += QuoteJson(type.key->Get(entry.first).ToText()) + ":";
                    Write(*type.element, entry.second);
                });
                break;
            }
            case Kind::Optional:
            case Kind::Owner:
            case Kind::Shared:
                WritePointee(type, value);
                break;
            case Kind::Reference:
            case Kind::Strong:
            case Kind::Opaque:
                text += "null";
                break;
            default:
                text += std::to_string(type.Get(value).As<int64_t>());
        }
    }

private:
    template <class List, class WriteItem>
    void WriteEach(char begin, char end, const List& list, WriteItem writeItem) {
        text += begin;
        bool first = true;
        for (auto& item : list) {
            if (!std::exchange(first, false)) text += ',';
            writeItem(item);
        }
        text += end;
    }

    void WritePointee(const Type& type, const void* holder) {
        const void* inside = type.access->get(holder);
        if (!inside) {
            text += "null";
        } else if (type.kind != Kind::Optional && type.element->isOpen) {
            const Type* made = Type::Find(*type.access->dynamicType(holder));
            if (!made) Type::ThrowUnregistered(*type.access->dynamicType(holder));
            text += fmt::format("{{\"{}\":", made->fullName);
            Write(*made, type.access->dynamicObject(holder));
            text += '}';
        } else {
            Write(*type.element, inside);
        }
    }

    void WriteAny(const Variant& value) {
        std::visit(
            [&](const auto& held) {
                using Held = std::decay_t<decltype(held)>;
                if constexpr (std::is_same_v<Held, std::monostate> || std::is_same_v<Held, Ref<Object>>) {
                    text += "null";
                } else if constexpr (std::is_same_v<Held, std::shared_ptr<Variant::List>>) {
                    WriteEach('[', ']', *held, [&](const Variant& each) { WriteAny(each); });
                } else if constexpr (std::is_same_v<Held, Variant::Shared>) {
                    if (const Type* type = Type::Find(*held.type))
                        Write(*type, held.object.get());
                    else
                        text += "null";
                } else {
                    Write(TypeOf<Held>(), &held);
                }
            },
            value.value());
    }
};

}  // namespace

void ReadJson(JsonReader& in, const Type& type, void* value, JsonReferences* references) {
    Reader(in, references).Read(type, value);
}

std::string WriteJson(const Type& type, const void* value, JsonStyle style) {
    RecordWriter writer;
    writer.Write(type, value);
    return style == JsonStyle::Compact ? std::move(writer.text) : WriteJson(ParseJson(writer.text), style);
}

}  // namespace engine
