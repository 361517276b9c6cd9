// A set of reasons: each owner sets its own bit, others ask whether any is left.
//
//     hidden.SetBit(kByCutscene, true);
//     model.SetVisible(hidden.isFalse());
#pragma once

#include "client/Common.h"
#include "engine/math/Numbers.h"

namespace client {

// 32 bits; bit numbers count modulo 32.
struct BitFlag {
    int32_t flag = 0;

    void Clear() { flag = 0; }
    void SetFlag(int mask, bool v) { flag = v ? flag | mask : flag & ~mask; }
    void SetBit(int bit, bool v) { SetFlag(ShiftLeft(1, bit), v); }
    bool GetBit(int bit) const { return GetAnyFlag(ShiftLeft(1, bit)); }
    // Every bit of the mask is set.
    bool GetFlag(int mask) const { return (mask & ~flag) == 0; }
    bool GetAnyFlag(int mask) const { return (mask & flag) != 0; }
    bool isTrue() const { return flag != 0; }
    bool isFalse() const { return flag == 0; }
};
BOOST_DESCRIBE_STRUCT(BitFlag, (), (flag))

struct BitFlag64 {
    BitFlag flag0, flag1;  // bits 0 to 31, bits 32 to 63

    void Clear() { *this = {}; }
    void SetBit(int bit, bool v) { (bit > 31 ? flag1 : flag0).SetBit(bit, v); }
    bool GetBit(int bit) const { return (bit > 31 ? flag1 : flag0).GetBit(bit); }
    bool isTrue() const { return flag0.isTrue() || flag1.isTrue(); }
    bool isFalse() const { return !isTrue(); }
};
BOOST_DESCRIBE_STRUCT(BitFlag64, (), (flag0, flag1))

}  // namespace client
