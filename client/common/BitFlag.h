// A set of reasons, one bit each: every owner sets its own bit, and readers ask whether any bit is set.
//
//     hidden.SetBit(kByCutscene, true);
//     model.SetVisible(hidden.isFalse());
#pragma once

#include "client/Common.h"
#include "engine/math/Numbers.h"

namespace client {

// 32 bits. Bit numbers are taken modulo 32.
struct BitFlag {
    int32_t flag = 0;

    void Clear() { flag = 0; }
    void SetFlag(int mask, bool v) { flag = v ? flag | mask : flag & ~mask; }
    void SetBit(int bit, bool v) { SetFlag(ShiftLeft(1, bit), v); }
    bool GetBit(int bit) const { return GetAnyFlag(ShiftLeft(1, bit)); }
    // True if all bits of the mask are set.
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
