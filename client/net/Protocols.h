// The messages that the C++ code handles itself, one per line: for sending, the system id, the message id and the field
// types; for receiving, the field types. The comment after each names its user: a member function, or a file and a
// function in it.
//
//     Protocol_15::Protocol_1_send(handle);                       // system 15, message 1
//     Protocol_0::Protocol_8_recv(packet, handle, x, y);          // into the caller's variables
//
// Main thread.
#pragma once

#include "client/net/ProtocolCodec.h"

namespace client::Protocols {

using i8 = int8_t;
using u8 = uint8_t;
using u16 = uint16_t;
using i32 = int32_t;
using u32 = uint32_t;
using i64 = int64_t;
using text = std::string;
using Buff = CountedPtr<otherPlayerbufferStruct>;

// clang-format off
struct Protocol_0 {
    static constexpr SendCodec<0, 7, u32> Protocol_7_send{};  // unused
    static constexpr SendCodec<0, 27, i32> Protocol_27_send{};  // PlayerAvatarControlTeleports.cpp: Req_JumpToServer
    static constexpr RecvCodec<i32, i32, i32, i32, i64> Protocol_1_recv{};  // MoveControl::Recv_PlayerSetPosition
    static constexpr RecvCodec<i64> Protocol_5_recv{};  // EntityMessages::Recv_RemoveEntity
    static constexpr RecvCodec<i64, AttributeChanges> Protocol_6_recv{};  // EntityMessages::Recv_NPCAttributeChanged
    static constexpr RecvCodec<AttributeChanges> Protocol_7_recv{};  // EntityMessages::Recv_PlayerAttributeChanged
    static constexpr RecvCodec<i64, i32, i32> Protocol_8_recv{};  // MoveControl::Recv_EntityStopMove
    static constexpr RecvCodec<i64, i32, i32, i32, i32> Protocol_9_recv{};  // MoveControl::Recv_EntityMove
    static constexpr RecvCodec<i64, u16> Protocol_25_recv{};  // MoveControl::Recv_EntityChangeDir
    static constexpr RecvCodec<i64, i32, i32, i32, u16, u8> Protocol_27_recv{};  // MoveControl::Recv_EntityTeleport
    static constexpr RecvCodec<i64, i64, i32> Protocol_35_recv{};  // EntityMessages::Recv_EntityDead
    static constexpr RecvCodec<i64, text> Protocol_40_recv{};  // EntityMessages::Recv_ChangeName
    static constexpr RecvCodec<u32> Protocol_49_recv{};  // unused
};

struct Protocol_1 {
    static constexpr SendCodec<1, 1, i32, i32, i32, i32, i32, i32> Protocol_1_send{};  // MoveControl::Req_MovePlayer
    static constexpr SendCodec<1, 3, u16> Protocol_3_send{};  // MoveControl::Req_Turn
    static constexpr SendCodec<1, 4, i64, i32, i32, i32, i32, i32, i32> Protocol_4_send{};  // MoveControl::Req_MovePet
    static constexpr SendCodec<1, 5, u8, u16, List<locationStruct>> Protocol_5_send{};  // MoveControl::Req_EntityWalkQueued
    static constexpr SendCodec<1, 255, i64, i32, i32, i32, i32, i32, i32> Protocol_255_send{};  // MoveControl::Req_MoveEntity
    static constexpr RecvCodec<i64, i32, i32, i32, i32, i32, i32> Protocol_1_recv{};  // MoveControl::Recv_ObjMove
};

struct Protocol_4 {
    static constexpr RecvCodec<i64, Buff> Protocol_1_recv{};  // BufferControl::Recv_AddBuffer
    static constexpr RecvCodec<i64, i64> Protocol_2_recv{};  // BufferControl::Recv_DelOneBuffer
    static constexpr RecvCodec<i64, u8> Protocol_3_recv{};  // BufferControl::Recv_DelOneTypeBuffer
    static constexpr RecvCodec<List<Buff>> Protocol_4_recv{};  // BufferControl::Recv_InitData
};

struct Protocol_5 {
    static constexpr SendCodec<5, 2, u16, i64, i32, i32, i32, i32, u16, u8, List<i64>> Protocol_2_send{};  // SkillControl::SendUseSkillServer
    static constexpr SendCodec<5, 7, i64, i64> Protocol_7_send{};  // unused
    static constexpr RecvCodec<u16, u16> Protocol_2_recv{};  // SkillControlMessages.cpp: Recv_IsPlayerCastSkillOK
    static constexpr RecvCodec<i64, u8> Protocol_6_recv{};  // SkillControlMessages.cpp: Recv_Text
    static constexpr RecvCodec<i64, i64, i32, u16> Protocol_7_recv{};  // SkillControlMessages.cpp: Recv_Damage
    static constexpr RecvCodec<i32, i32, i32, i32, Many<i64>> Protocol_8_recv{};  // SkillControlActionProtocolParser
    static constexpr RecvCodec<i32, i32, i64, u16, i32, i32, Many<i64>> Protocol_9_recv{};  // SkillControlActionProtocolParser
    static constexpr RecvCodec<i64, u16, u8, i32> Protocol_11_recv{};  // SkillControlMessages.cpp: Recv_EntityStartSing
    static constexpr RecvCodec<i64, u16, u8> Protocol_12_recv{};  // SkillControlMessages.cpp: Recv_EntityStopSing
    static constexpr RecvCodec<i64, u16, u8, u16, u8, i32, i32> Protocol_13_recv{};  // SkillControlMessages.cpp: Recv_EntityCastSkill
    static constexpr RecvCodec<i64, i32, i32, i32, i32, u16> Protocol_14_recv{};  // SkillControlActionProtocolParser
    static constexpr RecvCodec<i64, i64, i32> Protocol_27_recv{};  // SkillControlMessages.cpp: Recv_LightenChain
    static constexpr RecvCodec<i64, i64, i32, u16, i32> Protocol_29_recv{};  // SkillControlMessages.cpp: Recv_SkillDamageWithAction
    static constexpr RecvCodec<i64, i64, u8, i32> Protocol_30_recv{};  // SkillControlMessages.cpp: Recv_TextWithAction
    static constexpr RecvCodec<i64, i64, i64, u16> Protocol_35_recv{};  // SkillControlMessages.cpp: Recv_Damage
};

struct Protocol_9 {
    static constexpr SendCodec<9, 1, u8, u8, u8, text> Protocol_1_send{};  // ChatSending::_Req_SendPublicMsg
    static constexpr SendCodec<9, 3, i64, text, u8, text> Protocol_2_send{};  // ChatSending::_Req_SendPrivateMsg
    static constexpr RecvCodec<u8, u8, text, text> Protocol_2_recv{};  // ChatReceiving::Recv_SystemMsg
};

struct Protocol_15 {
    static constexpr SendCodec<15, 1, i64> Protocol_1_send{};  // DropObjectControl::ReqPickupDropObject
    static constexpr RecvCodec<u8, i64> Protocol_1_recv{};  // DropObjectControl::RecvPickupDropObject
    static constexpr RecvCodec<i64> Protocol_3_recv{};  // DropObjectControl::RecvRemoveDropObject
    static constexpr RecvCodec<i64, i32> Protocol_4_recv{};  // DropObjectControl::RecvUpdateDropTimeOut
    static constexpr RecvCodec<i64, Added<awardStruct>> Protocol_5_recv{};  // DropObjectControl::RecvCreateClientDropObject
    static constexpr RecvCodec<i64> Protocol_6_recv{};  // DropObjectControl::RecvCreateClientDropObjectFly
};

struct Protocol_19 {
    static constexpr SendCodec<19, 11, i32> Protocol_11_send{};  // PlayerAvatar::GetOffToCast
};

struct Protocol_20 {
    static constexpr SendCodec<20, 10> Protocol_10_send{};  // GameInterface::OnMessageMapLoadFinish
    static constexpr RecvCodec<List<i32>> Protocol_10_recv{};  // Barriers::Recv_ObstacleList
    static constexpr RecvCodec<i32, i8> Protocol_11_recv{};  // Barriers::Recv_ObstacleChange
};

struct Protocol_26 {
    static constexpr SendCodec<26, 5> Protocol_5_send{};  // GameUtilityControl::EnterGameState
    static constexpr RecvCodec<u32, u32> Protocol_8_recv{};  // GameUtilityControl::Recv_ServerTime
    static constexpr RecvCodec<i64, u8, i64, i32> Protocol_92_recv{};  // AIControl.cpp: Recv_EnterAIState
    static constexpr RecvCodec<i64, u8> Protocol_93_recv{};  // AIControl.cpp: Recv_LeaveAIState
};

struct Protocol_34 {
    static constexpr RecvCodec<u8, u16, i32, i64> Protocol_15_recv{};  // PetInterface::Recv_PetUseSkill
};

struct Protocol_102 {
    static constexpr RecvCodec<u8, u16, i32, i64> Protocol_15_recv{};  // PetInterface::Recv_HunShiUseSkill
};
// clang-format on

}  // namespace client::Protocols
