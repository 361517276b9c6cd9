/*
 * Lets scripts load protobuf schemas as text at run time and convert between Lua tables and
 * encoded messages. Load adds a schema to the pool in Schema; Encode and Decode look up a message
 * type there by name, so its schema has to be loaded first. ReadMessage and ReadField walk a table
 * recursively and fill a dynamic message through reflection, with ReadMap for map fields;
 * PushMessage, PushField and PushMap go the opposite way. Unknown names and unsuitable input end
 * in exceptions.
 */
#include "engine/lua/Protobuf.h"

#include <google/protobuf/compiler/parser.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>

#include <lua.hpp>

#include "engine/lua/ScriptState.h"
#include "engine/text/Text.h"

namespace engine::script {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Collects the errors of both stages, parsing the text and building the descriptors, so that Load
// can report them together in one exception.
class Complaints : public google::protobuf::io::ErrorCollector,
                   public google::protobuf::DescriptorPool::ErrorCollector {
public:
    std::string text;
    void AddError(int line, google::protobuf::io::ColumnNumber column, const std::string& message) override {
        // Protobuf counts lines and columns from 0, text editors from 1.
        text += fmt::format("line {}, column {}: {}\n", line + 1, column + 1, message);
    }
    void AddError(const std::string&, const std::string& element, const Message*, ErrorLocation,
                  const std::string& message) override {
        text += fmt::format("{}: {}\n", element, message);
    }
};

struct Schema {
    google::protobuf::DescriptorPool pool;
    // Declared after `pool` and thus destroyed before it, since the factory's types refer to the
    // pool's descriptors.
    google::protobuf::DynamicMessageFactory factory{&pool};
    int files = 0;
    // the schema texts loaded so far; loading one again, as restarted scripts do, has no effect
    std::set<std::string, std::less<>> texts;

    std::unique_ptr<Message> New(const std::string& name) {
        const auto* type = pool.FindMessageTypeByName(name);
        if (!type) throw KeyNotFound(fmt::format("no message type \"{}\" was loaded", name));
        // The factory owns the prototype; the caller owns the new message, which must not outlive
        // the factory.
        return std::unique_ptr<Message>(factory.GetPrototype(type)->New());
    }
};
// Returns the message types that scripts have loaded. They are kept when the script state is replaced by a new one.
Schema& schema() {
    // Never deleted, so the types stay valid until the process ends, whatever the order in which
    // static objects are destroyed.
    static auto* schema = new Schema;
    return *schema;
}

int Load(lua_State* state) {
    const std::string_view text = GetText(state, 1);
    if (schema().texts.contains(text)) return 0;
    google::protobuf::io::ArrayInputStream stream(text.data(), int(text.size()));
    Complaints complaints;
    google::protobuf::io::Tokenizer words(&stream, &complaints);
    google::protobuf::compiler::Parser parser;
    parser.RecordErrorsTo(&complaints);
    google::protobuf::FileDescriptorProto file;
    const bool isRead = parser.Parse(&words, &file);
    // The parser doesn't name the file, but the pool needs a distinct name for each: 1.proto,
    // 2.proto and so on. A text that fails uses up a number, too.
    file.set_name(fmt::format("{}.proto", ++schema().files));
    // A text with syntax errors doesn't reach the pool. Only a text that was built is remembered
    // below, so one that failed is checked again, with its errors, at the next attempt.
    if (!isRead || !schema().pool.BuildFileCollectingErrors(file, &complaints)) throw FormatError(complaints.text);
    schema().texts.emplace(text);
    return 0;
}

// ---- encoding: from script tables to messages

void ReadMessage(lua_State* state, int table, Message& message, int depth);

// Reads the value on top of the stack into the field, or appends it if the field is repeated.
void ReadField(lua_State* state, Message& message, const FieldDescriptor* field, int depth) {
    const auto* reflection = message.GetReflection();
    // Reflection has separate functions for single and repeated fields, and calling the wrong one
    // is a fatal error in protobuf. Each case therefore passes both, and the choice is made here.
    auto put = [&](auto set, auto add, const auto& value) {
        field->is_repeated() ? (reflection->*add)(&message, field, value) : (reflection->*set)(&message, field, value);
    };
    using R = google::protobuf::Reflection;
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return put(&R::SetInt32, &R::AddInt32, Get<int32_t>(state, -1));
        case FieldDescriptor::CPPTYPE_INT64:
            return put(&R::SetInt64, &R::AddInt64, Get<int64_t>(state, -1));
        case FieldDescriptor::CPPTYPE_UINT32:
            return put(&R::SetUInt32, &R::AddUInt32, Get<uint32_t>(state, -1));
        case FieldDescriptor::CPPTYPE_UINT64:
            return put(&R::SetUInt64, &R::AddUInt64, Get<uint64_t>(state, -1));
        case FieldDescriptor::CPPTYPE_DOUBLE:
            return put(&R::SetDouble, &R::AddDouble, Get<double>(state, -1));
        case FieldDescriptor::CPPTYPE_FLOAT:
            return put(&R::SetFloat, &R::AddFloat, Get<float>(state, -1));
        case FieldDescriptor::CPPTYPE_BOOL:
            return put(&R::SetBool, &R::AddBool, Get<bool>(state, -1));
        case FieldDescriptor::CPPTYPE_ENUM:
            return put(&R::SetEnumValue, &R::AddEnumValue, Get<int>(state, -1));
        // Fields of type bytes arrive here as well as strings, since both have the same C++ type.
        case FieldDescriptor::CPPTYPE_STRING:
            field->is_repeated() ? reflection->AddString(&message, field, std::string(GetText(state, -1)))
                                 : reflection->SetString(&message, field, std::string(GetText(state, -1)));
            return;
        case FieldDescriptor::CPPTYPE_MESSAGE:
            // The index has to be absolute because ReadMessage pushes keys and values above the
            // table. Only this step raises the depth; lists and maps pass it on unchanged.
            return ReadMessage(state, lua_gettop(state),
                               field->is_repeated() ? *reflection->AddMessage(&message, field)
                                                    : *reflection->MutableMessage(&message, field),
                               depth + 1);
    }
}

bool IsLong(const FieldDescriptor* field) {
    return field->cpp_type() == FieldDescriptor::CPPTYPE_INT64 || field->cpp_type() == FieldDescriptor::CPPTYPE_UINT64;
}

// Pushes a copy of the key below the value: converting the key itself to text would disturb the iteration.
void PushKey(lua_State* state, const FieldDescriptor* field) {
    lua_pushvalue(state, -2);
    if (!IsLong(field) || lua_type(state, -1) != LUA_TSTRING) return;
    const std::string_view text = GetText(state, -1);
    // Text is what MakeFindable makes of large keys, so a decoded map can be encoded again. Signed
    // comes first: 9223372036854775808, one more than the largest int64_t, fails there and is then
    // read as unsigned.
    if (const std::optional<int64_t> whole = ParseNumber<int64_t>(text))
        PushInt64(state, *whole);
    else if (const std::optional<uint64_t> large = ParseNumber<uint64_t>(text))
        PushUInt64(state, *large);
    else
        throw WrongValue(state, -1, "a 64-bit integer");
    lua_remove(state, -2);
}

// Reads {key = value, ...} into a map, whose entries are messages with two fields.
void ReadMap(lua_State* state, Message& message, const FieldDescriptor* field, int depth) {
    for (script::PushMap(state, -1); NextPair(state); Pop(state)) {
        Message& entry = *message.GetReflection()->AddMessage(&message, field);
        // The value is on top of the stack now, so it is read first. PushKey then puts a copy of
        // the key above it, and the pop below removes just that copy.
        ReadField(state, entry, entry.GetDescriptor()->map_value(), depth);
        PushKey(state, entry.GetDescriptor()->map_key());
        ReadField(state, entry, entry.GetDescriptor()->map_key(), depth);
        lua_pop(state, 1);
    }
}

void ReadMessage(lua_State* state, int table, Message& message, int depth) {
    // The outermost message has depth 0, so 64 levels may lie inside it. The limit also ends the
    // recursion for a table that contains itself.
    if (depth > 64) throw BadArgument("messages are nested too deeply");
    if (!lua_istable(state, table)) throw WrongValue(state, table, "a table");
    luaL_checkstack(state, 8, "a message");
    for (lua_pushnil(state); lua_next(state, table); lua_pop(state, 1)) {
        // lua_tostring would turn a number key into text in place and confuse lua_next, so the
        // type is tested first. Keys that aren't text become "", which matches no field and leads
        // to the error below.
        const std::string name = lua_type(state, -2) == LUA_TSTRING ? lua_tostring(state, -2) : "";
        const FieldDescriptor* field = message.GetDescriptor()->FindFieldByName(name);
        if (!field)
            throw KeyNotFound(fmt::format("{} has no field \"{}\"", message.GetDescriptor()->full_name(), name));
        // Protobuf counts map fields as repeated, too, so this test has to come before the one for
        // lists.
        if (field->is_map()) {
            ReadMap(state, message, field, depth);
        } else if (field->is_repeated()) {
            const size_t count = CheckList(state, -1);
            for (size_t i = 1; i <= count; ++i) {
                PushElement(state, -1, i);
                ReadField(state, message, field, depth);
                lua_pop(state, 1);
            }
        } else {
            ReadField(state, message, field, depth);
        }
    }
}

int Encode(lua_State* state) {
    std::unique_ptr<Message> message = schema().New(std::string(GetText(state, 1)));
    ReadMessage(state, 2, *message, 0);
    // The partial form doesn't check for missing required fields; Decode is equally lenient.
    PushText(state, message->SerializePartialAsString());
    return 1;
}

// ---- decoding: from messages to script tables

void PushMessage(lua_State* state, const Message& message);

// Pushes the value of a field; `nth` is the value's index in a repeated field, or -1 for a single field.
void PushField(lua_State* state, const Message& message, const FieldDescriptor* field, int nth) {
    const auto* reflection = message.GetReflection();
    using R = google::protobuf::Reflection;
    auto push = [&](auto single, auto repeated) {
        script::Push(state,
                     nth < 0 ? (reflection->*single)(message, field) : (reflection->*repeated)(message, field, nth));
    };
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return push(&R::GetInt32, &R::GetRepeatedInt32);
        case FieldDescriptor::CPPTYPE_INT64:
            return push(&R::GetInt64, &R::GetRepeatedInt64);
        case FieldDescriptor::CPPTYPE_UINT32:
            return push(&R::GetUInt32, &R::GetRepeatedUInt32);
        case FieldDescriptor::CPPTYPE_UINT64:
            return push(&R::GetUInt64, &R::GetRepeatedUInt64);
        case FieldDescriptor::CPPTYPE_DOUBLE:
            return push(&R::GetDouble, &R::GetRepeatedDouble);
        case FieldDescriptor::CPPTYPE_FLOAT:
            return push(&R::GetFloat, &R::GetRepeatedFloat);
        case FieldDescriptor::CPPTYPE_BOOL:
            return push(&R::GetBool, &R::GetRepeatedBool);
        case FieldDescriptor::CPPTYPE_ENUM:
            return push(&R::GetEnumValue, &R::GetRepeatedEnumValue);
        case FieldDescriptor::CPPTYPE_STRING:
            return push(&R::GetString, &R::GetRepeatedString);
        case FieldDescriptor::CPPTYPE_MESSAGE:
            return PushMessage(state, nth < 0 ? reflection->GetMessage(message, field)
                                              : reflection->GetRepeatedMessage(message, field, nth));
    }
}

// Replaces a 64-bit key by a number or text, since for a table two equal 64-bit values are different keys.
void MakeFindable(lua_State* state) {
    // A double holds every whole number up to 2^53 exactly. Key 7 becomes the number 7, so that
    // scripts can write map[7]; 2^53 itself fails the test below and becomes text, which PushKey
    // can read back.
    constexpr int64_t maxPlain = int64_t(1) << 53;
    const int64_t key = GetInt64(state, -1);
    if (key > -maxPlain && key < maxPlain)
        lua_pushnumber(state, double(key));
    else
        luaL_callmeta(state, -1, "__tostring");
    lua_remove(state, -2);
}

void PushMap(lua_State* state, const Message& message, const FieldDescriptor* field) {
    lua_newtable(state);
    for (int i = 0; i < message.GetReflection()->FieldSize(message, field); ++i) {
        const Message& entry = message.GetReflection()->GetRepeatedMessage(message, field, i);
        PushField(state, entry, entry.GetDescriptor()->map_key(), -1);
        // The key has to be converted before the value is pushed, since MakeFindable works on the
        // top of the stack.
        if (IsLong(entry.GetDescriptor()->map_key())) MakeFindable(state);
        PushField(state, entry, entry.GetDescriptor()->map_value(), -1);
        lua_rawset(state, -3);
    }
}

// Fields without a value are 0 or empty; missing messages and optional fields are nil.
void PushMessage(lua_State* state, const Message& message) {
    // Each nested message reserves slots of its own, because Lua guarantees a C function only 20
    // for the whole call.
    luaL_checkstack(state, 8, "a message");
    lua_newtable(state);
    const auto* reflection = message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = message.GetDescriptor()->field(i);
        // Plain proto3 numbers and strings have no presence, so they go on and yield their default
        // value. Unset submessages, oneof members and optional fields are skipped, which leaves
        // them nil. Repeated fields must not get as far as HasField, which doesn't accept them.
        if (!field->is_repeated() && field->has_presence() && !reflection->HasField(message, field)) continue;
        if (field->is_map()) {
            PushMap(state, message, field);
        } else if (field->is_repeated()) {
            const int count = reflection->FieldSize(message, field);
            lua_createtable(state, count, 0);
            for (int nth = 0; nth < count; ++nth) {
                PushField(state, message, field, nth);
                // Protobuf counts from 0 and Lua from 1: of three values, the last has nth 2 and
                // lands at index 3.
                lua_rawseti(state, -2, nth + 1);
            }
        } else {
            PushField(state, message, field, -1);
        }
        lua_setfield(state, -2, field->name().c_str());
    }
}

int Decode(lua_State* state) {
    const std::string name(GetText(state, 1));
    std::unique_ptr<Message> message = schema().New(name);
    const std::string_view bytes = GetText(state, 2);
    // The length is passed along because encoded messages may contain zero bytes.
    if (!message->ParsePartialFromArray(bytes.data(), int(bytes.size())))
        throw FormatError(fmt::format("these {} bytes can't be decoded as {}", bytes.size(), name));
    PushMessage(state, *message);
    return 1;
}

}  // namespace

void OpenProtobuf() {
    ScriptState& scripts = ScriptState::current();
    // The table has to exist before functions can be put into it. Its place in package.loaded
    // makes require("pb") return it without searching for a file.
    scripts.Set("package.loaded.pb", ScriptTable::New());
    scripts.SetFunction("package.loaded.pb.load", Load);
    scripts.SetFunction("package.loaded.pb.encode", Encode);
    scripts.SetFunction("package.loaded.pb.decode", Decode);
}

}  // namespace engine::script
