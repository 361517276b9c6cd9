#include "sample/server/ProtocolFile.h"

#include "engine/files/BinaryWriter.h"

namespace sample {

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

}  // namespace

engine::Bytes WriteProtocolFile(const client::NetWorkProtocolInfo& info) {
    BinaryWriter file;
    file.WriteTableText("the sample's protocol\nprotos begin\n" + info.protocolXMLFileMD5);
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
    for (auto& [name, types] : info.attrstruct_typelookup) {
        file.WriteTableText(name);
        file.Write<int32_t>(int(types.size()));
        for (auto& [id, type] : types) {
            file.Write<int32_t>(id);
            file.Write<int32_t>(int(type));
        }
    }
    file.WriteTableText("systems");
    file.Write<int32_t>(int(info.protos.size()));
    for (auto& [id, system] : info.protos) {
        file.Write<int32_t>(id);
        Write(file, system.send);
        Write(file, system.recv);
    }
    file.WriteTableText("end");
    return file.Take();
}

}  // namespace sample
