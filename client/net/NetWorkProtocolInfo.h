// The protocol description: which fields every message carries, in which order and with which types. Read once from a
// file that comes with the data, never changed afterwards. Nothing here is built into the program.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace engine {
class BinaryReader;
}

namespace client {

enum class eDataType : uint8_t {
    None = 0,
    Bool = 1,
    Char = 2,
    UChar = 3,
    Short = 4,
    UShort = 5,
    Int = 6,
    UInt = 7,
    Int64 = 8,
    UInt64 = 9,
    Float = 10,
    Unknow0 = 11,
    Struct = 12,
    Unknow1 = 13,
    String = 14,
    Array = 15,
    EndOfAttr = 255  // in a field's subtype: ends an attribute list
};
BOOST_DESCRIBE_ENUM(eDataType, None, Bool, Char, UChar, Short, UShort, Int, UInt, Int64, UInt64, Float, Unknow0, Struct,
                    Unknow1, String, Array, EndOfAttr)

// When a field is there; where it isn't, its record ends.
enum class eSkipMethod : int32_t {
    eNone = 0,
    eLess = -1,
    eGreater = 1,
    eContain = 2,
    eNot_Contain = -2,
    eEqual = 255,
    eCompareValue = -255,  // always, and the value is what the next condition tests
    eSwitchStruct = 100    // always, and the tested value chooses the next struct
};

struct ProtocelSkipParams {
    int32_t index = 0;  // in attribute structs: the attribute that is tested
    std::vector<int32_t> args;
    // Whether `value` passes one of the six plain tests; nothing for the other methods.
    std::optional<bool> Passes(eSkipMethod method, int32_t value) const;
};

struct ProtocelParams {
    std::string name;
    eDataType type = eDataType::None;
    int16_t count = 0;  // array length, or mark of a length field; in attribute structs the attribute's id
    eDataType subtype = eDataType::None;
    eSkipMethod condition = eSkipMethod::eNone;
    ProtocelSkipParams condition_args;
    int32_t typename_id = 0;
};

using AttributeTypes = std::unordered_map<int32_t, eDataType>;  // by attribute id

// A message or struct.
struct PFunction {
    std::string name;
    int32_t id = 0;
    std::vector<ProtocelParams> args;
    const AttributeTypes* typelookup = nullptr;
};

// Records in the file's order, found by id.
class FunctionTable {
public:
    void Add(PFunction function);  // throws DuplicateKey
    const PFunction* Find(int32_t id) const;
    std::vector<PFunction>& records() { return records_; }
    const std::vector<PFunction>& records() const { return records_; }

private:
    std::vector<PFunction> records_;
    std::unordered_map<int32_t, size_t> places_;
};

struct Protocel {
    int32_t id = 0;
    FunctionTable recv, send;  // seen from the client
};

class NetWorkProtocolInfo {
public:
    // Throws when the file is damaged or contradicts itself.
    static std::unique_ptr<NetWorkProtocolInfo> CreateNetWorkProtocolInfo(ByteView file);

    std::string protocolXMLFileMD5;
    std::unordered_map<int32_t, Protocel> protos;
    Protocel netstruct, attrstruct, gameattr;
    std::unordered_map<std::string, AttributeTypes> attrstruct_typelookup;

    // Made from the above by `Link`.
    std::unordered_map<int32_t, const PFunction*> int_structLookup, int_variableLookup;
    std::unordered_map<std::string, const PFunction*> attrLookup;

    const PFunction* FindRecv(int32_t sid, int32_t pid) const;
    const PFunction* FindSend(int32_t sid, int32_t pid) const;

    void Link();

private:
    static FunctionTable CreatePFunction(BinaryReader& file);
    static Protocel CreateProtocel(BinaryReader& file);
};

}  // namespace client
