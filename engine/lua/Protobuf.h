// The module "pb" for scripts, which converts plain tables to protocol buffers and back.
//
//     local pb = require "pb"
//     pb.load [[ syntax = "proto3"; message Pet { string name = 1; repeated int32 skills = 2; } ]]
//     local bytes = pb.encode("Pet", {name = "Rex", skills = {3, 5}})
//     local pet = pb.decode("Pet", bytes)                              -- pet.skills[2] == 5
//
// Members that a message doesn't have throw an error. 64-bit numbers keep all digits; as keys of a map they become
// plain numbers, or texts from 2^53 on, so that scripts can look them up. C++ lists and maps can be passed like tables.
#pragma once

namespace engine::script {

// Adds the module to the current script state.
void OpenProtobuf();

}  // namespace engine::script
