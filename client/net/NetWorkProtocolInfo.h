// The protocol description: the fields of each message, their order and types. It is read once from a data file and
// never changes afterwards; no message is hard-coded here.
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
    EndOfAttr = 255  // used as the subtype of a field that ends an attribute list
};
BOOST_DESCRIBE_ENUM(eDataType, None, Bool, Char, UChar, Short, UShort, Int, UInt, Int64, UInt64, Float, Unknow0, Struct,
                    Unknow1, String, Array, EndOfAttr)

// The condition under which a field is present. If it fails, the rest of the record is absent, too.
enum class eSkipMethod : int32_t {
    eNone = 0,
    eLess = -1,
    eGreater = 1,
    eContain = 2,
    eNot_Contain = -2,
    eEqual = 255,
    eCompareValue = -255,  // the field is always present; the next condition tests its value
    eSwitchStruct = 100    // always present; the tested value selects the type of the next struct
};

struct ProtocelSkipParams {
    int32_t index = 0;  // id of the attribute that the condition tests; only used in attribute structs
    std::vector<int32_t> args;
    // Returns whether `value` passes if the method is one of the six comparisons, and nullopt for other methods.
    std::optional<bool> Passes(eSkipMethod method, int32_t value) const;
};

struct ProtocelParams {
    std::string name;
    eDataType type = eDataType::None;
    // For arrays, the fixed length. For numbers, 1 or more means that the field contains the length of the next array.
    // In attribute structs, the attribute's id.
    int16_t count = 0;
    eDataType subtype = eDataType::None;
    eSkipMethod condition = eSkipMethod::eNone;
    ProtocelSkipParams condition_args;
    int32_t typename_id = 0;
};

using AttributeTypes = std::unordered_map<int32_t, eDataType>;  // by attribute id

// The description of a message or struct.
struct PFunction {
    std::string name;
    int32_t id = 0;
    std::vector<ProtocelParams> args;
    const AttributeTypes* typelookup = nullptr;
};

// The messages or structs of a protocol description, in the order of its file, with a lookup by id.
class FunctionTable {
public:
    void Add(PFunction function);  // throws DuplicateKey if the table already has this id
    const PFunction* Find(int32_t id) const;
    std::vector<PFunction>& records() { return records_; }
    const std::vector<PFunction>& records() const { return records_; }

private:
    std::vector<PFunction> records_;
    std::unordered_map<int32_t, size_t> places_;
};

struct Protocel {
    int32_t id = 0;
    FunctionTable recv, send;  // from the client's point of view
};

class NetWorkProtocolInfo {
public:
    // Reads the description from the content of its file. Throws if the file is damaged or inconsistent.
    static std::unique_ptr<NetWorkProtocolInfo> CreateNetWorkProtocolInfo(ByteView file);

    std::string protocolXMLFileMD5;
    std::unordered_map<int32_t, Protocel> protos;
    Protocel netstruct, attrstruct, gameattr;
    std::unordered_map<std::string, AttributeTypes> attrstruct_typelookup;

    // Lookups that `Link` builds from the tables above.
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
