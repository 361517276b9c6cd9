#include "tools/protocols/ProtocolFile.h"

#include "engine/files/BinaryWriter.h"

namespace packing {

using engine::BinaryWriter;

namespace {

void Write(BinaryWriter& file, const client::FunctionTable& table) {
    file.Write<int32_t>(int(table.records().size()));
    for (const client::PFunction& record : table.records()) {
        file.Write<int32_t>(record.id);
        file.Write<int32_t>(int(record.args.size()));
        file.WriteTableText(record.name);
        for (const client::ProtocelParams& field : record.args) {
            file.Write<uint8_t>(uint8_t(field.type));
            file.Write<uint8_t>(uint8_t(field.subtype));
            file.Write<int32_t>(field.count);
            file.WriteTableText(field.name);
            file.Write<int32_t>(field.typename_id);
            file.Write<int32_t>(int(field.condition));
            if (field.condition == client::eSkipMethod::eNone) continue;
            file.Write<int32_t>(field.condition_args.index);
            file.Write<int32_t>(int(field.condition_args.args.size()));
            for (int32_t value : field.condition_args.args) file.Write<int32_t>(value);
        }
    }
}

// Returns the entries sorted by key, so that the same description always gives the same bytes.
template <class Map>
auto Sorted(const Map& map) {
    std::vector<const typename Map::value_type*> entries;
    for (auto& entry : map) entries.push_back(&entry);
    std::sort(entries.begin(), entries.end(), [](auto* a, auto* b) { return a->first < b->first; });
    return entries;
}

}  // namespace

engine::Bytes WriteProtocolFile(const client::NetWorkProtocolInfo& info) {
    BinaryWriter file;
    file.WriteTableText("protocol description\nprotos begin\n" + info.protocolXMLFileMD5);
    file.WriteTableText("variable structs");
    Write(file, info.gameattr.recv);
    file.WriteTableText("structs");
    Write(file, info.netstruct.send);
    Write(file, info.netstruct.recv);
    file.WriteTableText("attribute structs");
    Write(file, info.attrstruct.send);
    Write(file, info.attrstruct.recv);
    file.WriteTableText("attribute types");
    file.Write<int32_t>(int(info.attrstruct_typelookup.size()));
    for (auto* lookup : Sorted(info.attrstruct_typelookup)) {
        file.WriteTableText(lookup->first);
        file.Write<int32_t>(int(lookup->second.size()));
        for (auto* type : Sorted(lookup->second)) {
            file.Write<int32_t>(type->first);
            file.Write<int32_t>(int(type->second));
        }
    }
    file.WriteTableText("systems");
    file.Write<int32_t>(int(info.protos.size()));
    for (auto* system : Sorted(info.protos)) {
        file.Write<int32_t>(system->first);
        Write(file, system->second.send);
        Write(file, system->second.recv);
    }
    file.WriteTableText("end");
    return file.Take();
}

}  // namespace packing
