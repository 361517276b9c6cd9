// The module "pb" of the scripts: protocol buffers to and from plain tables.
//
//     local pb = require "pb"
//     pb.load [[ syntax = "proto3"; message Pet { string name = 1; repeated int32 skills = 2; } ]]
//     local bytes = pb.encode("Pet", {name = "Rex", skills = {3, 5}})
//     local pet = pb.decode("Pet", bytes)                              -- pet.skills[2] == 5
//
// Members that a message doesn't have are refused, numbers of 64 bits stay whole. As keys of a map, which scripts have to
// find again, they are plain numbers, and texts from 2^53 on. What the host holds is taken like a table.
#pragma once

namespace engine::script {

// For the present script state.
void OpenProtobuf();

}  // namespace engine::script
