// Decoding the announcement of an entity with thirty attributes: into an attribute record, and into a reused protobuf
// message.
#include <benchmark/benchmark.h>

#include "bench/EntityAnnouncement.pb.h"
#include "client/net/IEntityReceiver.h"
#include "client/net/NetWorkProtocolParser.h"

namespace client {
namespace {

// Encodes one entity from a single table in two formats and measures how fast each is decoded. For
// the client's format, the table supplies the record's description as well as the packet's
// contents, and the parser delivers the finished record to a receiver; for protobuf, Set fills a
// message by field name. Both benchmarks add up the decoded handles and compare the sum with the
// number of iterations, which shows that each round produced the entity.
struct Attribute {
    const char* field;  // the corresponding protobuf field
    int32_t id;
    eDataType type;
    int64_t value;
};

using enum eDataType;
// The order matters: the packet has no field names, so its values must follow the order of the
// record's arguments, and both come from this table. The handle must stay first, because the
// checks use attributes[0].
const Attribute attributes[] = {
    {"handle", -1, Int64, 72057594037927999},
    {"name", -2, String, 0},
    {"type", -3, UChar, 1},
    {"owner", -5, Int64, 0x1234567890},
    {"id", 0, Int, 20311},
    {"x", 2, Int, 123400},
    {"y", 3, Int, 98700},
    {"z", 4, Int, 1200},
    {"body", 5, Int, 100210},
    {"icon", 6, UInt, 3400},
    {"dir", 7, Short, 270},
    {"level", 8, Short, 85},
    {"hp", 9, UInt64, 123456789},
    {"mp", 11, Int, 4500},
    {"speed", 12, Short, 600},
    {"max_hp", 13, UInt64, 223456789},
    {"max_mp", 15, UInt, 5000},
    {"attack_speed", 27, Short, 100},
    {"state", 48, Int, 3},
    {"stand_point", 50, Int, 17},
    {"title", 60, UShort, 12},
    {"color", 61, UChar, 4},
    {"weapon", 63, Int, 50012},
    {"kind", 66, UChar, 2},
    {"throne", 67, UChar, 1},
    {"name_color", -8, UInt, 0xffffff},
    {"move_type", -9, UChar, 2},
    {"server", -16, Short, 1203},
    {"footmark", -500, Int, 9},
    {"scale", 300, Float, 1},
};
const std::string name = "Wild boar";

// The type decides how the value is written, and it has to be the type that the record states for
// this argument, or the parser would read the following values from the wrong place.
void Write(NetPacket& packet, const Attribute& attribute) {
    switch (attribute.type) {
        case UChar:
            packet.WriteByte(uint8_t(attribute.value));
            break;
        case Short:
            packet.WriteShort(int16_t(attribute.value));
            break;
        case UShort:
            packet.WriteUShort(uint16_t(attribute.value));
            break;
        case Int:
            packet.WriteInt(int32_t(attribute.value));
            break;
        case UInt:
            packet.WriteUInt(uint32_t(attribute.value));
            break;
        case Int64:
            packet.WriteInt64(attribute.value);
            break;
        case UInt64:
            packet.WriteUInt64(uint64_t(attribute.value));
            break;
        case Float:
            packet.WriteFloat(float(attribute.value));
            break;
        // Strings end up here. Their value in the table is ignored and the shared name is written.
        default:
            packet.WriteString(name);
    }
}

void Set(google::protobuf::Message& message, const Attribute& attribute) {
    auto* reflection = message.GetReflection();
    // The result is null for an unknown name and is used unchecked, so each name in the table must
    // be a field of EntityAnnouncement.
    auto* field = message.GetDescriptor()->FindFieldByName(attribute.field);
    using Field = google::protobuf::FieldDescriptor;
    switch (field->cpp_type()) {
        case Field::CPPTYPE_INT32:
            reflection->SetInt32(&message, field, int32_t(attribute.value));
            break;
        case Field::CPPTYPE_UINT32:
            reflection->SetUInt32(&message, field, uint32_t(attribute.value));
            break;
        case Field::CPPTYPE_INT64:
            reflection->SetInt64(&message, field, attribute.value);
            break;
        case Field::CPPTYPE_UINT64:
            reflection->SetUInt64(&message, field, uint64_t(attribute.value));
            break;
        case Field::CPPTYPE_FLOAT:
            reflection->SetFloat(&message, field, float(attribute.value));
            break;
        default:
            reflection->SetString(&message, field, name);
    }
}

void AnnouncedEntity(benchmark::State& state) {
    auto info = std::make_unique<NetWorkProtocolInfo>();
    PFunction record{.name = "monster", .id = 52};
    // The id is narrowed to 16 bits, so ids in the table must lie between -32768 and 32767.
    for (auto& attribute : attributes) record.args.push_back({.type = attribute.type, .count = int16_t(attribute.id)});
    info->protos[0].recv.Add(record);
    info->attrstruct_typelookup["monster"];
    NetWorkProtocolParser parser;
    parser.Use(std::move(info));
    struct World : IEntityReceiver {
        uint64_t handles = 0;
        std::optional<bool> CreateEntityInLua(int32_t) override { return false; }
        void SpawnAndAddCreature(const CountedPtr<monster_attr>& record, int32_t) override {
            // The sum may wrap. The handle is 2^56 + 63, so 256 iterations already exceed 64 bits,
            // but the product in the check below wraps in the same way.
            handles += uint64_t(record->handle());
        }
    } world;
    IEntityReceiver::Provide(&world);
    NetPacket packet;
    packet.BeginWrite_Test();
    for (auto& attribute : attributes) Write(packet, attribute);
    packet.BeginRead_Test(0, 52);
    state.counters["bytes"] = packet.DataLength();
    for (auto _ : state) {
        // Goes back to the start, so that each iteration decodes the same bytes.
        packet.Seek(SEEK_SET, 0);
        parser.ParseAttr(0, 52, packet);
    }
    // The receiver is a local variable, so it is withdrawn before it goes out of scope.
    IEntityReceiver::Provide(nullptr);
    if (world.handles != uint64_t(state.iterations()) * uint64_t(attributes[0].value))
        state.SkipWithError("another entity came out");
}
BENCHMARK(AnnouncedEntity);

void AnnouncedEntity_Protobuf(benchmark::State& state) {
    EntityAnnouncement message;
    for (auto& attribute : attributes) Set(message, attribute);
    std::string bytes = message.SerializeAsString();
    state.counters["bytes"] = double(bytes.size());
    uint64_t handles = 0;
    for (auto _ : state) {
        // Parsing clears the message first but keeps memory it has already allocated, so later
        // iterations need fewer allocations.
        message.ParseFromString(bytes);
        handles += uint64_t(message.handle());
    }
    if (handles != uint64_t(state.iterations()) * uint64_t(attributes[0].value))
        state.SkipWithError("another entity came out");
}
BENCHMARK(AnnouncedEntity_Protobuf);

}  // namespace
}  // namespace client
