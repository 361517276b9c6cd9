// The protocol description: from a text that people write to the file that clients load.
//
//     # Seen from the client.
//     struct 10001 Role
//         id       uint64
//         name     string
//     system 1
//         send 1 Login
//             account  string
//         recv 2 Roles
//             number   ushort counts        # the length of the next list
//             roles    Role[]
//             place    float[3]
//             kind     uchar compares       # what the next condition tests
//             reason   string if == 3       # else the message ends here; also <, >, in 1 2 3, not in 1 2 3
//             form     uchar compares
//             body     struct switch 10001 10002
//     system 0
//         announce 2 monster                # an entity: its fields are numbered by attribute, too
//             -1 handle int64
//     attributes 20004 actor                # numbered by attribute; "if 7 > 2" tests attribute 7
//         7 level  int
//         8 title  string end
//     types actor                           # what single attributes are when they change
//         7 int
//     variable 3001 Bag
//
// Scripts get the fields of a message one by one, more than five as one list: local text, time = unpack((...)). Records
// come by their fields' names and are sent as lists in the fields' order, {12, "Anna"}; a bool is sent as a number, 0 for
// true.
//
// Structs may say "struct send 11001 ..." and "attributes send ..." for those that only clients write.
#pragma once

#include "client/net/NetWorkProtocolInfo.h"

namespace packing {

// Throws FormatError with name and line.
client::NetWorkProtocolInfo ReadProtocolText(std::string_view text, std::string_view name);
// Uses the tables, not what `Link` makes of them.
engine::Bytes WriteProtocolFile(const client::NetWorkProtocolInfo& info);

}  // namespace packing
