// Reads lists of attributes from network messages quickly: the type and the slot of each field are looked up in
// advance.
#pragma once

#include "client/net/NetAttributeBase.h"
#include "client/net/NetPacket.h"

namespace client {

class AttributeLayout {
public:
    AttributeLayout() = default;
    // Prepares the fields for reading. Without `conditions`, every field is assumed to be present.
    explicit AttributeLayout(std::span<const ProtocelParams> fields, bool conditions = true);

    // Reads the fields into `attributes` without raising change events. Returns false if a field's condition failed:
    // the rest of the whole message is absent then.
    bool Read(NetPacket& packet, NetAttributeBase& attributes) const;

private:
    struct Step {
        eDataType type;
        int32_t slot;
        const ProtocelParams* conditional;  // null if the field is always present
    };
    std::vector<Step> steps_;
};

}  // namespace client
