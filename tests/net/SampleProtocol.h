// Small protocol descriptions for tests, which are written and read back like the real file.
#pragma once

#include "client/net/NetWorkProtocolInfo.h"
#include "tools/protocols/ProtocolFile.h"

namespace client {

struct SampleProtocol {
    NetWorkProtocolInfo info;

    static ProtocelParams Field(std::string name, eDataType type, int count = 0) {
        return {.name = std::move(name), .type = type, .count = int16_t(count)};
    }
    static ProtocelParams If(eSkipMethod method, int32_t index, std::vector<int32_t> args, ProtocelParams field) {
        field.condition = method;
        field.condition_args = {index, std::move(args)};
        return field;
    }
    static ProtocelParams End() { return {.subtype = eDataType::EndOfAttr}; }

    void Receive(int sid, int pid, std::string name, std::vector<ProtocelParams> fields) {
        info.protos[sid].id = sid;
        info.protos[sid].recv.Add({.name = std::move(name), .id = pid, .args = std::move(fields)});
    }
    void Send(int sid, int pid, std::string name, std::vector<ProtocelParams> fields) {
        info.protos[sid].id = sid;
        info.protos[sid].send.Add({.name = std::move(name), .id = pid, .args = std::move(fields)});
    }
    Bytes file() const { return packing::WriteProtocolFile(info); }
    std::unique_ptr<NetWorkProtocolInfo> Loaded() const {
        return NetWorkProtocolInfo::CreateNetWorkProtocolInfo(file());
    }
};

}  // namespace client
