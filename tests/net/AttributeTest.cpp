#include <gmock/gmock.h>

#include "client/net/EntityAttribute.h"
#include "engine/core/Errors.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

TEST(AttributeIds, AttributeNumbersDifferForMonstersAndPlayers) {
    EXPECT_EQ(entity_def::P_ID, 0);
    EXPECT_EQ(monster_def::P_PET_TITLE, 60);
    EXPECT_EQ(actor_def::P_WEAPON, 60);
    EXPECT_EQ(actor_def::P_LEVEL, 8);
    EXPECT_EQ(actor_def::C_ASSET_CACHE_TIME, -60000);
}

TEST(NetAttributeBase, ValuesOfDifferentTypesAreStoredSeparately) {
    NetAttributeBase store;
    store.SetInt(-301, -5);
    store.SetString(-301, "Elite");
    store.SetULong(7, ~0ull);
    store.SetFloat(8, 1.5f);
    EXPECT_EQ(store.GetLong(-301), -5);
    EXPECT_EQ(store.GetUInt(-301), 0u);
    EXPECT_EQ(store.GetString(-301), "Elite");
    EXPECT_EQ(store.GetUInt(7), ~0u);
    EXPECT_EQ(store.GetString(8), "");
    EXPECT_EQ(store.GetStringGuard(8), std::nullopt);
    EXPECT_FALSE(store.ContainsKey(9));
    EXPECT_THAT(store.keys(), testing::UnorderedElementsAre(-301, 7, 8));
    EXPECT_EQ(std::get<std::string>(store.GetData()[-301]), "Elite");

    NetAttributeBase copy;
    store.CopyTo(copy);
    EXPECT_EQ(copy.GetData(), store.GetData());
    EXPECT_THROW(store.CopyTo(copy), DuplicateKey);
    store.ResetData();
    EXPECT_FALSE(store.ContainsKey(-301));
    EXPECT_EQ(store.GetInt(-301), 0);
    store.SetString(7, "x");
    EXPECT_EQ(store.GetULong(7), 0u);
}

TEST(NetAttributeBase, TextReferencesStayValidWhileOthersAreSet) {
    NetAttributeBase store;
    store.SetString(1, "short");
    const std::string& first = store.GetString(1);
    for (int32_t id = 2; id < 20; ++id) store.SetString(id, store.GetString(id - 1));
    EXPECT_EQ(store.GetString(19), first);
}

TEST(NetAttributeBase, OnlyChangesAreReported) {
    NetAttributeBase store;
    std::vector<std::string> told;
    store.OnIntChangeEvent.Add(
        [&](int32_t id, int32_t now, int32_t old) { told.push_back(fmt::format("{}: {} {}", id, now, old)); });
    store.OnStringChangeEvent.Add([&](int32_t id, std::string now, std::optional<std::string> old) {
        told.push_back(fmt::format("{}: {} {}", id, now, old.value_or("none")));
    });
    store.BatchSetInt({5, 100, 7, -1}, true);
    store.SetInt(5, 100, true);
    store.SetInt(5, 101);
    store.SetInt(5, 102, true);
    store.SetFloat(6, 1);
    store.SetString(6, "a", true);
    store.SetString(6, "a", true);
    store.SetString(9, "b", true);
    EXPECT_THAT(told, ElementsAre("5: 100 100", "7: -1 -1", "5: 102 101", "6: a none", "9: b b"));
}

TEST(NetAttributeBase, TakeOverCopiesARecordAndReportsTheDifferences) {
    AttributeTypes types{{9, eDataType::UInt64}};
    NetAttributeBase store, other;
    store.SetInt(5, 1);
    store.SetInt(7, 3);
    store.SetULong(9, 100);
    store.SetString(10, "old");
    other.SetTypelookup(&types);
    other.SetInt(7, 3);
    other.SetULong(9, 50);
    other.SetUInt(11, 6);
    other.SetString(10, "new");
    std::vector<std::string> told;
    const auto tell = [&](auto id, auto now, auto before) {
        told.push_back(fmt::format("{}: {} after {}, name {}", id, now, before, store.GetString(10)));
    };
    store.OnIntChangeEvent.Add([&](int32_t id, int32_t now, int32_t old) { tell(id, now, old); });
    store.OnUIntChangeEvent.Add([&](int32_t id, uint32_t now, uint32_t old) { tell(id, now, old); });
    store.OnUlongChangeEvent.Add([&](int32_t id, uint64_t now, uint64_t old) { tell(id, now, old); });
    store.TakeOver(other);
    EXPECT_THAT(told, testing::UnorderedElementsAre("5: 0 after 1, name new", "9: 50 after 100, name new",
                                                    "11: 6 after 0, name new"));
    EXPECT_THAT(store.keys(), testing::UnorderedElementsAre(7, 9, 10, 11));
}

TEST(EntityAttribute, ChangeMessagesSetTheAttributes) {
    TestWorld world;
    AttributeTypes types{{9, eDataType::UInt64}, {145, eDataType::Int64}, {8, eDataType::Int}, {80, eDataType::UInt}};
    auto record = EntityAttribute::Get<actor_attr>();
    record->SetTypelookup(&types);
    const attributeStruct changes[] = {{8, 12},  {9, 1},  {0, 2},    {145, 0xfffffffe},
                                       {0, ~0u}, {33, 1}, {80, ~0u}, {9, 7}};
    record->OnAttributeChanged(changes);
    EXPECT_EQ(record->level(), 12);
    EXPECT_EQ(record->hp(), 0x200000001u);
    EXPECT_EQ(record->fightValue(), -2);
    EXPECT_EQ(record->socialMask(), ~0u);
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre("not attr_type 33 found i = 5", HasSubstr("attribute 9 was received without")));
}

TEST(EntityAttribute, ReusedRecordDoesNotGetChangesMeantForThePreviousOne) {
    AttributeTypes types{{8, eDataType::Int}, {12, eDataType::Int}};
    auto record = EntityAttribute::Get<actor_attr>();
    record->SetTypelookup(&types);
    CountedPtr<actor_attr> next;
    record->OnIntChangeEvent.Add([&](int32_t, int32_t, int32_t) {
        record.reset();
        next = EntityAttribute::Get<actor_attr>();
        next->SetTypelookup(&types);
    });
    record->OnAttributeChanged(std::array<attributeStruct, 2>{{{8, 12}, {12, 1}}});
    EXPECT_THAT(next->keys(), IsEmpty());
}

TEST(EntityAttribute, RecycledRecordsAreEmpty) {
    int told = 0;
    auto record = EntityAttribute::Get<monster_attr>();
    monster_attr* address = record.get();
    record->OnIntChangeEvent.Add([&](int32_t, int32_t, int32_t) { ++told; });
    record->set_mp(5);
    record->UpdateMovePosition(10, 10, 10, 12);
    EXPECT_TRUE(record->IsMoving());
    record->set_ty(0);
    record->set_tx(0);
    EXPECT_FALSE(record->IsMoving());
    EXPECT_EQ(record->GetUInt(monster_def::P_MP), 0u);
    record.reset();

    record = EntityAttribute::Get<monster_attr>();
    EXPECT_EQ(record.get(), address);
    EXPECT_THAT(record->keys(), IsEmpty());
    record->SetInt(1, 1, true);
    EXPECT_EQ(told, 0);
}

TEST(Buff, RemainingBuffTimeCountsDownUnlessPaused) {
    TestWorld world;
    NetPacket packet;
    packet.BeginWrite_Test();
    packet.WriteInt64(1);
    packet.WriteInt64(2);
    packet.WriteInt(3);
    packet.WriteInt64(5000);
    packet.WriteUShort(4);
    for (uint8_t byte : {5, 6, 1, /* effect */ 7, 8}) packet.WriteByte(byte);
    packet.WriteUInt64(9);
    packet.WriteByte(0);
    packet.BeginRead_Test(4, 1);
    otherPlayerbufferStruct::attachEffectWithLayer = [](uint8_t type) { return type == 7; };
    auto buff = otherPlayerbufferStruct::Create(packet);
    otherPlayerbufferStruct::attachEffectWithLayer = nullptr;
    EXPECT_EQ(packet.rest().size(), 0u);
    EXPECT_EQ(buff->attachmentCount, 9);
    EXPECT_EQ(buff->GetEffect(0).combi_data, 9u);

    world.Frame(2);
    EXPECT_FLOAT_EQ(buff->GetRemainTime(), 3);
    buff->buffStatus = 1;
    EXPECT_FLOAT_EQ(buff->GetRemainTime(), 5);
    buff->buffStatus = 0;
    world.Frame(8);
    EXPECT_EQ(buff->GetRemainTime(), 0);
    buff->reset_time = -1;
    EXPECT_FLOAT_EQ(buff->GetRemainTime(), -0.001f);
}

}  // namespace client
