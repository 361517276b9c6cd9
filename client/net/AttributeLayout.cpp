#include "client/net/AttributeLayout.h"

#include "client/net/PacketCursor.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace client {

static void ReadField(eDataType type, int32_t slot, PacketCursor& in, NetAttributeBase& attributes) {
    using enum eDataType;
    switch (type) {
        case Bool:
            attributes.StoreSigned(slot, in.Read<uint8_t>() != 0);
            break;
        case Char:
            attributes.StoreSigned(slot, in.Read<int8_t>());
            break;
        case UChar:
            attributes.StoreUnsigned(slot, in.Read<uint8_t>());
            break;
        case Short:
            attributes.StoreSigned(slot, in.Read<int16_t>());
            break;
        case UShort:
            attributes.StoreUnsigned(slot, in.Read<uint16_t>());
            break;
        case Int:
            attributes.StoreSigned(slot, in.Read<int32_t>());
            break;
        case UInt:
            attributes.StoreUnsigned(slot, in.Read<uint32_t>());
            break;
        case Int64:
            attributes.StoreSigned(slot, in.Read<int64_t>());
            break;
        case UInt64:
            attributes.StoreUnsigned(slot, in.Read<uint64_t>());
            break;
        case Float:
            attributes.StoreFloat(slot, in.Read<float>());
            break;
        case String:
            attributes.StoreText(slot, in.ReadText());
            break;
        default:
            break;
    }
}

AttributeLayout::AttributeLayout(std::span<const ProtocelParams> fields, bool conditions) {
    for (const ProtocelParams& field : fields)
        steps_.push_back({field.type, AttributeSlots::Of(field.count),
                          conditions && field.condition != eSkipMethod::eNone ? &field : nullptr});
}

bool AttributeLayout::Read(NetPacket& packet, NetAttributeBase& attributes) const {
    PacketCursor in(packet);
    for (const Step& step : steps_) {
        if (step.conditional) {
            const ProtocelSkipParams& test = step.conditional->condition_args;
            std::optional<bool> passes = test.Passes(step.conditional->condition, attributes.GetInt(test.index));
            if (!passes) LogInfo("condition error");
            if (!passes.value_or(false)) return false;
        }
        try {
            ReadField(step.type, step.slot, in, attributes);
        } catch (const PastTheEnd& error) {
            throw PastTheEnd(fmt::format("{} attribute={}", error.what(), AttributeSlots::IdAt(step.slot)));
        }
    }
    return true;
}

}  // namespace client
