// The small records inside messages: changed attributes, positions of a path, rewards, buffs.
#pragma once

#include "client/assets/pools/ObjectPool.h"
#include "client/frame/base/RefObject.h"
#include "client/net/NetPacket.h"

namespace client {

// One changed attribute. Values of 64 bits take two entries, low half first.
struct attributeStruct {
    static constexpr float float_precision = 1000, int_precision = 0.001f;

    uint8_t attr_type = 0;
    uint32_t attr_value = 0;

    void Parse(NetPacket& packet);
    static attributeStruct Create(NetPacket& packet);
    static float ToFloat(int32_t value) { return float(value) * int_precision; }
    static float ToFloat(uint32_t value) { return float(value) * int_precision; }
};

struct locationStruct {
    int64_t handle = 0;
    int32_t x = 0, y = 0;

    void Parse(NetPacket& packet);
    static locationStruct Create(NetPacket& packet);
    void Write(NetPacket& packet) const;
};

struct awardStruct {
    int32_t id = 0, count = 0;
    uint8_t type = 0;

    void Parse(NetPacket& packet);
    static awardStruct Create(NetPacket& packet);
};

struct chatvipinfo {
    uint8_t type = 0, level = 0;

    void Parse(NetPacket& packet);
    static chatvipinfo Create(NetPacket& packet);
};

struct otherPlayerbufferStruct_Effect {
    uint8_t type = 0, data_type = 0;
    uint64_t combi_data = 0;
};
BOOST_DESCRIBE_STRUCT(otherPlayerbufferStruct_Effect, (), (type, data_type, combi_data))

// One buff on an entity. Returns to its pool when the last reference is released.
class otherPlayerbufferStruct final : public RefObject {
public:
    static constexpr float MSEC_TO_SEC = 0.001f;
    // Returns whether the data of a buff effect of this type is the number of attachments to show. The column
    // `attachEffectWithLayer` of the table `buff_effect_extra_prop` defines that; the code that reads the table sets
    // this function.
    static inline std::function<bool(uint8_t effectType)> attachEffectWithLayer;

    int64_t src_handle = 0;  // the entity that applied the buff
    int64_t buff_handle = 0;
    int64_t reset_time = 0;  // milliseconds left when it was received; negative if the buff never ends
    int32_t id = 0;
    int32_t attachmentCount = 0;
    float recv_time = 0;  // game time at which it was received, in seconds
    uint16_t interval = 0;
    uint8_t layer = 0, level = 0;
    uint8_t buffStatus = 0;  // 1: the remaining time is frozen
    std::vector<otherPlayerbufferStruct_Effect> effects;

    static CountedPtr<otherPlayerbufferStruct> Create();
    static CountedPtr<otherPlayerbufferStruct> Create(NetPacket& packet);

    void Parse(NetPacket& packet);
    float GetRemainTime() const;  // seconds
    uint8_t GetBuffStatus() const { return buffStatus; }
    int effectCount() const { return int(effects.size()); }
    const otherPlayerbufferStruct_Effect& GetEffect(int index) const { return effects.at(size_t(index)); }

    BOOST_DESCRIBE_CLASS(otherPlayerbufferStruct, (),
                         (src_handle, buff_handle, reset_time, id, attachmentCount, recv_time, interval, layer, level,
                          buffStatus, effects, GetRemainTime, GetBuffStatus, effectCount),
                         (), ())

private:
    void InitAttachment(const otherPlayerbufferStruct_Effect& effect);
    void DeleteSelf() override;
    static ObjectPool<otherPlayerbufferStruct>& s_Pool();
};

}  // namespace client
