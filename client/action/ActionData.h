// The data of a node from its graph file. The settings have no names there. The values of each type are stored in the
// order in which the node's class reads them, separately from those of other types.
//
//     ActionItems items(record);
//     float speed = items.ReadFloat();
//
// All nodes created from the same record start with the same values in their private variables. A value that a node
// writes only affects the current run.
#pragma once

#include <boost/smart_ptr/intrusive_ptr.hpp>
#include <boost/smart_ptr/intrusive_ref_counter.hpp>

#include "client/action/ActionType.h"
#include "client/action/ActionValue.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"

namespace engine {
class BinaryReader;
class BinaryWriter;
}  // namespace engine

namespace client {

struct ActionData;
using ActionDataPtr = boost::intrusive_ptr<ActionData>;

struct ActionData : boost::intrusive_ref_counter<ActionData, boost::thread_unsafe_counter> {
    std::string graph;  // name of the graph; only set for its root
    ActionType type = ActionType::eNone;
    // The slot of each variable. A negative number means that the variable is private to the node.
    std::vector<int32_t> sharedVariables;
    ActionSlots nonSharedVariables;  // initial values of private variables, by their index in the list above
    std::vector<ActionDataPtr> children;

    std::vector<int32_t> int32data;  // integers, and bools as 0 or 1
    std::vector<float> floatdata;
    std::vector<int64_t> longdata;
    std::vector<std::string> stringdata;
    std::vector<std::vector<int32_t>> intListdata;

    // Reads the record and its children. Throws FormatError or PastTheEnd if the file is damaged.
    void ReadAction(BinaryReader& in, int depth = 0);
    static ActionValue ReadValue(BinaryReader& in);
    static void WriteValue(BinaryWriter& out, const ActionValue& value);

private:
    void ReadData(BinaryReader& in);
};

// Reads the settings of a record one after the other.
class ActionItems {
public:
    explicit ActionItems(const ActionData& data) : data_(data) {}

    int32_t ReadInt32() { return Next(data_.int32data, int32_); }
    // Reads a boolean. In graph files, 0 means true.
    bool ReadBool() { return ReadInt32() == 0; }
    float ReadFloat() { return Next(data_.floatdata, float_); }
    int64_t ReadLong() { return Next(data_.longdata, long_); }
    const std::string& ReadString() { return Next(data_.stringdata, string_); }
    const std::vector<int32_t>& ReadIntList() { return Next(data_.intListdata, intList_); }
    Vec3 ReadVector3();
    Vec4 ReadVector4();
    Color ReadColor();
    // Reads a curve. It has no keys if the file contains none.
    AnimationCurve ReadAnimationCurve();

private:
    template <class T>
    const T& Next(const std::vector<T>& values, size_t& place) {
        if (place >= values.size()) ThrowPastTheEnd(typeid(T));
        return values[place++];
    }
    [[noreturn]] void ThrowPastTheEnd(const std::type_info& kind) const;

    const ActionData& data_;
    size_t int32_ = 0, float_ = 0, long_ = 0, string_ = 0, intList_ = 0;
};

}  // namespace client
