#include "client/net/NetWorkProtocolInfo.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryReader.h"

namespace client {

std::optional<bool> ProtocelSkipParams::Passes(eSkipMethod method, int32_t value) const {
    using enum eSkipMethod;
    int32_t first = args.empty() ? 0 : args[0];
    bool contained = std::find(args.begin(), args.end(), value) != args.end();
    switch (method) {
        case eNone:
            return true;
        case eLess:
            return !args.empty() && value < first;
        case eGreater:
            return !args.empty() && value > first;
        case eEqual:
            return !args.empty() && value == first;
        case eContain:
            return contained;
        case eNot_Contain:
            return !contained;
        default:
            return {};
    }
}

void FunctionTable::Add(PFunction function) {
    if (!places_.emplace(function.id, records_.size()).second)
        throw DuplicateKey(
            fmt::format("protocol description holds record {} (\"{}\") twice", function.id, function.name));
    records_.push_back(std::move(function));
}

const PFunction* FunctionTable::Find(int32_t id) const {
    auto found = places_.find(id);
    return found == places_.end() ? nullptr : &records_[found->second];
}

std::unique_ptr<NetWorkProtocolInfo> NetWorkProtocolInfo::CreateNetWorkProtocolInfo(ByteView bytes) {
    BinaryReader file(bytes, "protocol description");
    auto skipLabel = [&] { file.ReadTableText(); };
    auto info = std::make_unique<NetWorkProtocolInfo>();

    std::string_view header = file.ReadTableText();
    constexpr std::string_view mark = "\nprotos begin\n";
    if (size_t place = header.find(mark); place != std::string_view::npos)
        info->protocolXMLFileMD5 = header.substr(place + mark.size());
    skipLabel();
    info->gameattr.recv = CreatePFunction(file);
    skipLabel();
    info->netstruct.send = CreatePFunction(file);
    info->netstruct.recv = CreatePFunction(file);
    skipLabel();
    info->attrstruct.send = CreatePFunction(file);
    info->attrstruct.recv = CreatePFunction(file);
    skipLabel();
    for (uint32_t left = file.ReadCount(6); left > 0; --left) {
        std::string name(file.ReadTableText());
        AttributeTypes types;
        for (uint32_t ids = file.ReadCount(8); ids > 0; --ids) {
            auto id = file.Read<int32_t>();
            if (!types.emplace(id, eDataType(file.Read<int32_t>())).second)
                throw DuplicateKey(
                    fmt::format("protocol description gives attribute {} of \"{}\" two types", id, name));
        }
        info->attrstruct_typelookup.insert_or_assign(std::move(name), std::move(types));
    }
    skipLabel();
    for (uint32_t left = file.ReadCount(12); left > 0; --left) {
        Protocel system = CreateProtocel(file);
        if (!info->protos.emplace(system.id, std::move(system)).second)
            throw DuplicateKey(fmt::format("protocol description holds system {} twice", system.id));
    }
    skipLabel();
    info->Link();
    return info;
}

FunctionTable NetWorkProtocolInfo::CreatePFunction(BinaryReader& file) {
    FunctionTable table;
    for (uint32_t left = file.ReadCount(10); left > 0; --left) {
        PFunction function;
        function.id = file.Read<int32_t>();
        uint32_t fields = file.ReadCount(0);
        function.name = file.ReadTableText();
        if (uint64_t(fields) * 16 > file.left())
            throw FormatError(fmt::format("protocol description ends inside \"{}\"", function.name));
        function.args.resize(fields);
        for (ProtocelParams& field : function.args) {
            field.type = eDataType(file.Read<uint8_t>());
            field.subtype = eDataType(file.Read<uint8_t>());
            auto count = file.Read<int32_t>();
            if (count != int16_t(count))
                throw OverflowError(fmt::format("count {} of a field of \"{}\" is out of range", count, function.name));
            field.count = int16_t(count);
            field.name = file.ReadTableText();
            field.typename_id = file.Read<int32_t>();
            field.condition = eSkipMethod(file.Read<int32_t>());
            if (field.condition == eSkipMethod::eNone) continue;
            field.condition_args.index = file.Read<int32_t>();
            field.condition_args.args.resize(file.ReadCount(4));
            file.ReadArray(std::span(field.condition_args.args));
        }
        table.Add(std::move(function));
    }
    return table;
}

Protocel NetWorkProtocolInfo::CreateProtocel(BinaryReader& file) {
    Protocel system;
    system.id = file.Read<int32_t>();
    system.send = CreatePFunction(file);
    system.recv = CreatePFunction(file);
    return system;
}

void NetWorkProtocolInfo::Link() {
    std::unordered_set<std::string> names;
    for (const PFunction& variable : gameattr.recv.records()) {
        if (!names.insert(variable.name).second)
            throw DuplicateKey(fmt::format("protocol description holds variable struct \"{}\" twice", variable.name));
        int_variableLookup.emplace(variable.id, &variable);
    }
    names.clear();
    // structs of sent messages are added last and so replace received ones of the same name
    for (auto* table : {&netstruct.recv, &netstruct.send}) {
        for (const PFunction& record : table->records()) {
            if (!names.insert(record.name).second) LogWarning("NetWorkProtocolParser struct dup {}", record.name);
            int_structLookup[record.id] = &record;
        }
    }
    for (PFunction& record : attrstruct.recv.records()) {
        if (!attrLookup.insert_or_assign(record.name, &record).second)
            LogWarning("NetWorkProtocolParser struct dup {}", record.name);
        if (auto types = attrstruct_typelookup.find(record.name); types != attrstruct_typelookup.end())
            record.typelookup = &types->second;
    }
}

const PFunction* NetWorkProtocolInfo::FindRecv(int32_t sid, int32_t pid) const {
    auto system = protos.find(sid);
    return system == protos.end() ? nullptr : system->second.recv.Find(pid);
}

const PFunction* NetWorkProtocolInfo::FindSend(int32_t sid, int32_t pid) const {
    auto system = protos.find(sid);
    return system == protos.end() ? nullptr : system->second.send.Find(pid);
}

}  // namespace client
