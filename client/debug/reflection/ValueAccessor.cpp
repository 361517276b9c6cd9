/*
 * Finds values inside live objects, shows them as text and writes them from text. An accessor for
 * a field, element or entry asks the accessor of its container first, and Target follows
 * references and wrappers at each step, so Find reflects the present state. Its result points into
 * the live object or into a Variant kept by the accessor, so it should be used at once and not
 * stored. Writing ends in Convert, which either parses into existing memory or makes a new
 * Variant.
 */
#include "client/debug/reflection/ValueAccessor.h"

#include "engine/core/Errors.h"
#include "engine/json/JsonReader.h"
#include "engine/json/Records.h"
#include "engine/text/Text.h"

namespace client::ReflectionDebugger {

// Removes one layer of wrapping and pairs the address inside with its type. An empty wrapper gives
// an empty result; a plain value gives itself.
Living Living::Target() const {
    if (!at) return {};
    const auto ofObject = [](Object* object) {
        // The cast to void* gives the start of the most derived object, which matches the type
        // from Type::Of. With multiple inheritance the Object pointer may lie elsewhere.
        return object ? Living{&Type::Of(*object), dynamic_cast<void*>(object)} : Living{};
    };
    switch (type->kind) {
        case Type::Kind::Reference:
        case Type::Kind::Strong:
            return ofObject(type->access->object(at));
        case Type::Kind::Owner:
        case Type::Kind::Shared: {
            const std::type_info* info = type->access->dynamicType ? type->access->dynamicType(at) : nullptr;
            const Type* found = info ? Type::Find(*info) : nullptr;
            // Type and address must belong together: the actual type goes with dynamicObject, the
            // declared element type with get.
            if (found) return {found, type->access->dynamicObject(at)};
            void* inside = type->access->get(at);
            return inside ? Living{type->element, inside} : Living{};
        }
        case Type::Kind::Optional: {
            void* inside = type->access->get(at);
            return inside ? Living{type->element, inside} : Living{};
        }
        case Type::Kind::Any:
            if (const auto* object = std::get_if<Ref<Object>>(&static_cast<Variant*>(at)->value()))
                return ofObject(object->get());
            if (const auto* list = std::get_if<std::shared_ptr<Variant::List>>(&static_cast<Variant*>(at)->value()))
                return {&TypeOf<Variant::List>(), list->get()};
            return *this;
        default:
            return *this;
    }
}

std::string Living::Text() const {
    if (!at) return "<null>";
    // An enum value without a name falls through and is shown like other values.
    if (type->kind == Type::Kind::Enum) {
        const std::string name = type->EnumName(type->Get(at).As<int64_t>());
        if (!name.empty()) return name;
    }
    // Containers are handled before Get, so they aren't turned into a Variant just for display.
    if (type->kind == Type::Kind::List || type->kind == Type::Kind::Map) return "<ICollection>";
    const Variant value = type->Get(at);
    if (const auto* object = std::get_if<Ref<Object>>(&value.value()); object && *object)
        return fmt::format("{} ({})", (*object)->name(), Type::Of(**object).shortName);
    const std::string text = value.ToText();
    // The quotes tell an empty text from a missing value: one shows as "", the other as <null>.
    if (value.isText()) return '"' + text + '"';
    return text.empty() ? (value.isNil() ? "<null>" : engine::NameOf(*type->info)) : text;
}

// Elements and entries are written in place through this. If the value is missing, nothing
// happens. Fields override it because properties need their setter.
void IValueAccessor::SetValue(const std::string& text) {
    const Living value = Find();
    if (value) Convert(*value.type, text, value.at);
}

namespace {

// Holds the value itself instead of a path to it, which also keeps a shared object alive. Read-only.
class DirectValueAccessor : public IValueAccessor {
public:
    explicit DirectValueAccessor(Variant value) : value_(std::move(value)) {}
    Living Find() override {
        // A shared object is returned under its own type if that is known, so its members can be
        // listed. Otherwise the Variant around it is returned.
        if (const auto* shared = std::get_if<Variant::Shared>(&value_.value()))
            if (const Type* type = shared->object ? Type::Find(*shared->type) : nullptr)
                return {type, shared->object.get()};
        const Living any{&TypeOf<Variant>(), &value_};
        if (std::holds_alternative<Ref<Object>>(value_.value())) return any.Target();
        return value_.isNil() ? Living{} : any;
    }
    void SetValue(const std::string&) override { throw NotImplemented("this value can only be read"); }

private:
    Variant value_;
};

class FieldValueAccessor : public IValueAccessor {
public:
    FieldValueAccessor(ValueAccessorPtr owner, std::string ownerName, const Field& field)
        : owner_(std::move(owner)), ownerName_(std::move(ownerName)), field_(field) {}

    Living Find() override {
        const Living owner = Owner();
        if (!field_.isStatic && !owner) return {};
        // A plain field is returned by its address, so writing there changes the owner.
        if (!field_.get) return {field_.type, field_.At(owner.at)};
        // A getter's result has no address in the owner, so it is kept here. The next call
        // overwrites it.
        read_ = field_.Get(owner.at);
        return {&TypeOf<Variant>(), &read_};
    }
    void SetValue(const std::string& text) override {
        const Living owner = Owner();
        // Find treats a missing owner as a missing value, but a write must not be lost unnoticed,
        // so it throws.
        if (!field_.isStatic && !owner) throw MissingObject(ownerName_ + " is null");
        if (!field_.isWritable) throw NotImplemented(fmt::format("{} can only be read", field_.name));
        // For a property the text is converted first, so a text that can't be read throws before
        // the setter runs.
        if (field_.get)
            field_.Set(owner.at, Convert(*field_.type, text));
        else
            Convert(*field_.type, text, field_.At(owner.at));
    }

private:
    Living Owner() { return owner_ ? owner_->Find().Target() : Living{}; }

    ValueAccessorPtr owner_;  // null for static members
    std::string ownerName_;
    const Field& field_;
    Variant read_;  // the property's value at the latest call of Find(), whose result points to it
};

class ArrayValueAccessor : public IValueAccessor {
public:
    ArrayValueAccessor(ValueAccessorPtr container, size_t index) : m_Container(std::move(container)), m_Index(index) {}
    Living Find() override {
        const Living list = m_Container->Find().Target();
        // The index is checked on each call, since the list may have shrunk since the node was
        // made.
        if (!list || list.type->kind != Type::Kind::List || m_Index >= list.type->access->count(list.at)) return {};
        return {list.type->element, list.type->access->at(list.at, m_Index)};
    }

private:
    ValueAccessorPtr m_Container;
    size_t m_Index;
};

class DictionaryValueAccessor : public IValueAccessor {
public:
    DictionaryValueAccessor(ValueAccessorPtr container, std::string key)
        : m_Container(std::move(container)), key_(std::move(key)) {}
    Living Find() override {
        const Living map = m_Container->Find().Target();
        Living found;
        if (!map || map.type->kind != Type::Kind::Map) return found;
        map.type->access->forEach(map.at, [&](const void* key, void* value) {
            // Keys are compared as text, so callers needn't know the key type. The first match is
            // kept.
            if (!found && map.type->key->Get(key).ToText() == key_) found = {map.type->element, value};
        });
        return found;
    }

private:
    ValueAccessorPtr m_Container;
    std::string key_;
};

std::string NameOfType(const Type& type) {
    return type.fullName.empty() ? engine::NameOf(*type.info) : type.fullName;
}

// Returns false if the type isn't T, so that the caller can try the next one. If it is, a text
// that doesn't fit throws: "300" for a uint8_t exceeds 255 and leaves `number` empty.
template <class T>
bool ConvertNumber(const Type& type, const std::string& text, void* value) {
    if (*type.info != typeid(T)) return false;
    std::optional<T> number;
    // These two types are parsed directly, since a fraction or a number above the int64_t maximum
    // would be lost in the detour through int64_t.
    if constexpr (std::is_same_v<T, double>) {
        number = ParseNumber<double>(text);
    } else if constexpr (std::is_same_v<T, uint64_t>) {
        number = ParseNumber<uint64_t>(text);
    } else if (const auto wide = ParseNumber<int64_t>(text); wide && *wide >= int64_t(std::numeric_limits<T>::min()) &&
                                                             *wide <= int64_t(std::numeric_limits<T>::max())) {
        number = T(*wide);
    }
    if (!number) throw FormatError(NameOfType(type));
    *static_cast<T*>(value) = *number;
    return true;
}

}  // namespace

ValueAccessorPtr ValueAccessorFactory::Create(std::string text) {
    return std::make_shared<DirectValueAccessor>(std::move(text));
}
ValueAccessorPtr ValueAccessorFactory::Create(Object* object) {
    return std::make_shared<DirectValueAccessor>(Variant(object));
}
ValueAccessorPtr ValueAccessorFactory::Create(Variant value) {
    return std::make_shared<DirectValueAccessor>(std::move(value));
}
ValueAccessorPtr ValueAccessorFactory::CreateField(ValueAccessorPtr owner, std::string ownerName, const Field& field) {
    return std::make_shared<FieldValueAccessor>(std::move(owner), std::move(ownerName), field);
}
ValueAccessorPtr ValueAccessorFactory::CreateElement(ValueAccessorPtr container, size_t index) {
    return std::make_shared<ArrayValueAccessor>(std::move(container), index);
}
ValueAccessorPtr ValueAccessorFactory::CreateEntry(ValueAccessorPtr container, std::string key) {
    return std::make_shared<DictionaryValueAccessor>(std::move(container), std::move(key));
}
ValueAccessorPtr ValueAccessorFactory::CreateKey(const Type& type, const void* key) {
    return std::make_shared<DirectValueAccessor>(type.Get(key));
}

void Convert(const Type& type, const std::string& text, void* value) {
    if (type.kind == Type::Kind::Bool) {
        // Case and outer spaces don't matter, so " True " is accepted, but "1" isn't.
        const std::string lower = ToLower(Trim(text));
        if (lower != "true" && lower != "false") throw FormatError(NameOfType(type));
        *static_cast<bool*>(value) = lower == "true";
        return;
    }
    if (type.kind == Type::Kind::Text) {
        type.Set(value, text);
        return;
    }
    // At most one of these matches the type, and the chain stops there. Other types, float among
    // them, go on to the JSON reader.
    if (ConvertNumber<int8_t>(type, text, value) || ConvertNumber<uint8_t>(type, text, value) ||
        ConvertNumber<int16_t>(type, text, value) || ConvertNumber<uint16_t>(type, text, value) ||
        ConvertNumber<int32_t>(type, text, value) || ConvertNumber<uint32_t>(type, text, value) ||
        ConvertNumber<int64_t>(type, text, value) || ConvertNumber<uint64_t>(type, text, value) ||
        ConvertNumber<double>(type, text, value))
        return;
    JsonReader in(text, NameOfType(type));
    ReadJson(in, type, value);
    in.End();
}

Variant Convert(const Type& type, const std::string& text) {
    // Nothing is parsed for a Variant, so "5" stays a text.
    if (type.kind == Type::Kind::Text || type.kind == Type::Kind::Any) return text;
    if (type.kind == Type::Kind::Enum || type.kind == Type::Kind::Float) {
        // A name is tried before a number, so enum values can be entered either way.
        if (const auto value = type.EnumValue(Trim(text))) return *value;
        if (const auto number = ParseNumber<double>(text)) return *number;
        throw FormatError(NameOfType(type));
    }
    if (type.kind >= Type::Kind::Bool && type.kind <= Type::Kind::Double) {
        // Eight aligned bytes hold the largest of these types, such as int64_t and double. The
        // kinds are again compared by their order.
        alignas(8) std::array<std::byte, 8> room{};
        Convert(type, text, room.data());
        return type.Get(room.data());
    }
    if (*type.info == typeid(Vec3)) return ReadJson<Vec3>(text);
    if (!type.make) throw NotImplemented(fmt::format("a {} can't be entered as text", NameOfType(type)));
    // The shared pointer destroys the temporary instance even if the conversion throws.
    const std::shared_ptr<void> made(type.make(), type.destroy);
    Convert(type, text, made.get());
    return type.Get(made.get());
}

}  // namespace client::ReflectionDebugger
