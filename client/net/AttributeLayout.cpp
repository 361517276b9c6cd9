#include "client/net/AttributeLayout.h"

#include "client/net/PacketCursor.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace client {
AttributeLayout::AttributeLayout(std::span<const ProtocelParams> fields, bool conditions) {
    for (const ProtocelParams& field : fields)
        steps_.push_back({field.type, AttributeSlots::Of(field.count),
                          conditions && field.condition != eSkipMethod::eNone ? &field : nullptr});
}

bool AttributeLayout::Read(NetPacket& packet, NetAttributeBase& attributes) const {
    using enum eDataType;
    PacketCursor in(packet);
    for (const Step& step : steps_) {
        if (step.conditional) {
            const ProtocelSkipParams& test = step.conditional->condition_args;
            std::optional<bool> passes = test.Passes(step.conditional->condition, attributes.GetInt(test.index));
            if (!passes) LogInfo("condition error");
            if (!passes.value_or(false)) return false;
        }
        try {
            switch (step.type) {
                case Bool:
                    attributes.StoreSigned(step.slot, in.Read<uint8_t>() != 0);
                    break;
                case Char:
                    attributes.StoreSigned(step.slot, in.Read<int8_t>());
                    break;
                case UChar:
                    attributes.StoreUnsigned(step.slot, in.Read<uint8_t>());
                    break;
                case Short:
                    attributes.StoreSigned(step.slot, in.Read<int16_t>());
                    break;
                case UShort:
                    attributes.StoreUnsigned(step.slot, in.Read<uint16_t>());
                    break;
                case Int:
                    attributes.StoreSigned(step.slot, in.Read<int32_t>());
                    break;
                case UInt:
                    attributes.StoreUnsigned(step.slot, in.Read<uint32_t>());
                    break;
                case Int64:
                    attributes.StoreSigned(step.slot, in.Read<int64_t>());
                    break;
                case UInt64:
                    attributes.StoreUnsigned(step.slot, in.Read<uint64_t>());
                    break;
                case Float:
                    attributes.StoreFloat(step.slot, in.Read<float>());
                    break;
                case String:
                    attributes.StoreText(step.slot, in.ReadText());
                    break;
                default:
                    break;
            }
        } catch (const PastTheEnd& error) {
            throw PastTheEnd(fmt::format("{} attribute={}", error.what(), AttributeSlots::IdAt(step.slot)));
        }
    }
    return true;
}

}  // namespace client
