// A described list of attributes, made ready for reading: every field knows its type and its place in a record.
#pragma once

#include "client/net/NetAttributeBase.h"
#include "client/net/NetPacket.h"

namespace client {

class AttributeLayout {
public:
    AttributeLayout() = default;
    // Without `conditions` every field is taken to be there.
    explicit AttributeLayout(std::span<const ProtocelParams> fields, bool conditions = true);

    // Reads the fields into `attributes`, without events. False when a field's condition failed: nothing after it, in
    // the whole message, is there then.
    bool Read(NetPacket& packet, NetAttributeBase& attributes) const;

private:
    struct Step {
        eDataType type;
        int32_t slot;
        const ProtocelParams* conditional;  // none when the field is always there
    };
    std::vector<Step> steps_;
};

}  // namespace client
