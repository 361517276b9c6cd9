#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "tools/protocols/ProtocolFile.h"

namespace packing {
namespace {

using client::eDataType;
using client::eSkipMethod;

TEST(ProtocolTextTest, EveryPartOfAProtocolIsRead) {
    const char* text = R"(
# Seen from the client.
system 1
    recv 2 Roles
        number   ushort counts
        roles    Role[]                 # described below
        place    float[3]
        kind     uchar compares
        reason   string if == 3
        form     uchar compares
        body     struct switch 10001 10002
        rest     int if not in 1 -2
    send 1 Login
        account  string
    announce 4 monster
        -1 handle int64
struct 10001 Role
    id  uint64
struct 10002 Guest
struct send 11001 Order
attributes 20004 actor
    7 level  int
    8 title  string if 7 > 2 end
    9 pets   int[]
    10 mates int[]
types actor
    7 int
variable 3001 Bag
    slots  Role[]
)";
    auto info = client::NetWorkProtocolInfo::CreateNetWorkProtocolInfo(WriteProtocolFile(ReadProtocolText(text, "p")));
    const client::PFunction* roles = info->FindRecv(1, 2);
    ASSERT_TRUE(roles);
    ASSERT_EQ(roles->args.size(), 8u);
    EXPECT_EQ(roles->args[0].count, 1);
    EXPECT_EQ(roles->args[1].type, eDataType::Array);
    EXPECT_EQ(roles->args[1].typename_id, 10001);
    EXPECT_EQ(roles->args[1].subtype, eDataType::None);
    EXPECT_EQ(roles->args[2].count, 3);
    EXPECT_EQ(roles->args[2].subtype, eDataType::Float);
    EXPECT_EQ(roles->args[3].condition, eSkipMethod::eCompareValue);
    EXPECT_EQ(roles->args[4].condition, eSkipMethod::eEqual);
    EXPECT_THAT(roles->args[6].condition_args.args, testing::ElementsAre(10001, 10002));
    EXPECT_EQ(roles->args[7].condition, eSkipMethod::eNot_Contain);
    EXPECT_THAT(roles->args[7].condition_args.args, testing::ElementsAre(1, -2));
    EXPECT_EQ(info->FindSend(1, 1)->name, "Login");
    EXPECT_EQ(info->FindRecv(1, 4)->args[0].count, -1);
    EXPECT_EQ(info->netstruct.send.Find(11001)->name, "Order");
    const client::PFunction* actor = info->attrLookup.at("actor");
    EXPECT_EQ(actor->args[1].count, 8);
    EXPECT_EQ(actor->args[1].subtype, eDataType::EndOfAttr);
    EXPECT_EQ(actor->args[1].condition_args.index, 7);
    EXPECT_EQ(actor->typelookup->at(7), eDataType::Int);
    EXPECT_EQ(info->gameattr.recv.Find(3001)->name, "Bag");
    EXPECT_EQ(info->protocolXMLFileMD5.size(), 32u);
}

TEST(ProtocolTextTest, InvalidMessagesAreRefused) {
    const std::pair<const char*, const char*> cases[] = {
        {"system 256", "p, line 1: systems and messages have numbers up to 255, not 256"},
        {"system 1\nrecv 300 Far", "p, line 2: systems and messages have numbers up to 255"},
        {"system 1\nrecv 1 A\nn int counts", "p, line 3: only a uchar or ushort can be followed by \"counts\""},
        {"system 1\nrecv 1 A\nn short counts", "p, line 3: only a uchar or ushort can be followed by \"counts\""},
        {"system 1\nrecv 1 A\nflags bool[]", "p, line 3: lists of bool can't be read"},
        {"system 1\nrecv 1 A\nn uchar\nroles int[]", "p, line 4: this list needs a field with \"counts\" before it"},
        {"system 1\nsend 1 A\nn int\nroles int[]", "p, line 4: this list needs a field with"},
        {"system 1\nrecv 1 A\nn uchar counts\nplace float[3]\nroles int[]", "p, line 5: this list needs a field with"},
        {"struct 10001 A\nsystem 1\nrecv 1 A\nn uchar compares\na struct switch 10001 10002",
         "p, line 5: there is no struct 10002"},
        {"struct 10001 A\nsystem 1\nrecv 1 A\nn uchar compares\na string switch 10001", "p, line 5: only a struct"},
        {"system 1\nrecv 1 A\nkind uchar\nreason string if == 3", "p, line 4: this condition needs a field with"},
        {"system 1\nrecv 1 A\nkind uchar compares\na int if > 1\nb int if > 2",
         "p, line 5: this condition needs a field with"},
        {"struct 10001 A\nstruct 10002 A", "p, line 2: a second struct \"A\""},
        {"system 1\nrecv 1 A\nn int\nrecv 1 B\nn int\nsystem 2", "p, line 4: protocol description holds record 1"},
        {"attributes 20004 actor\n7 level int\n7 title string", "p, line 3: the attribute 7 is listed twice"},
        {"types actor\n7 int\n7 string", "p, line 3: the attribute 7 is listed twice"},
    };
    for (const auto& [text, error] : cases) {
        try {
            ReadProtocolText(text, "p");
            ADD_FAILURE() << text;
        } catch (const engine::FormatError& e) {
            EXPECT_THAT(e.what(), testing::HasSubstr(error));
        }
    }
}

}  // namespace
}  // namespace packing
