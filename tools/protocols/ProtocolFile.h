// Reads the protocol description, a text that people write, and writes the binary file that clients load.
//
//     # "send" and "recv" are seen from the client.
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
//             kind     uchar compares       # the value that the next condition tests
//             reason   string if == 3       # if not, the message ends here; also <, >, in 1 2 3, not in 1 2 3
//             form     uchar compares
//             body     struct switch 10001 10002    # `form` chooses: 0 for the first struct, 1 for the second
//     system 0
//         announce 2 monster                # a message that creates an entity: fields begin with an attribute's number
//             -1 handle int64
//     attributes 20004 actor                # fields begin with an attribute's number; "if 7 > 2" tests attribute 7
//         7 level  int
//         8 title  string end
//     types actor                           # the attributes' types, for messages that change single ones
//         7 int
//     variable 3001 Bag                     # its lists hold single fields, each preceded by its index
//
// Scripts receive the fields of a message as separate arguments, or as one list if there are more than five: `local
// text, time = unpack((...))`. Received structs are tables by field name; scripts send them as lists in the order of
// the fields, {12, "Anna"}. Before a list, they also pass its length. A bool is sent as a number, 0 for true.
//
// "struct send 11001 ..." and "attributes send ..." describe structs that only clients send.
#pragma once

#include "client/net/NetWorkProtocolInfo.h"

namespace packing {

// Reads the description. `name` is the file's name for error messages, which also contain the line (FormatError).
client::NetWorkProtocolInfo ReadProtocolText(std::string_view text, std::string_view name);
// Returns the binary file. `info.Link()` needn't have been called, since the file doesn't contain what that computes.
engine::Bytes WriteProtocolFile(const client::NetWorkProtocolInfo& info);

}  // namespace packing
