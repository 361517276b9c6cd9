// Monsters that are created from server messages, with all their modules. Half of them walk to and fro, and their
// scripts are notified of the start and end of each walk. Some walls stand on the field.
//
//     MonsterMarch<World> march(1000);
//     march.Step();
#pragma once

#include "client/net/NetWorkProtocolParser.h"
#include "client/tables/EntityTables.h"
#include "tests/entity/ManagedWorld.h"
#include "tests/entity/kinds/MonsterRows.h"

namespace client {

// The ground, the player, and the paths of the monsters.
template <class World>
struct MarchField : WithManagedEntities<World> {
    static constexpr float frame = 0.02f, speed = 2, way = 3.8f;
    static constexpr int framesOfAWalk = 100;
    MonsterRows rows{this->scripts};
    int step = 0;

    explicit MarchField(int count) {
        LayLongGround(64 + count / 20);
        TableOf<monstertype>().CreateData(0);
        TableOf<monstersoundconfig>().CreateData(0);
        rows.Set(7, "{turnSpeed = 720, moveSpeed = 200, volume = 1}");
        this->scripts.Run(R"(walks, arrivals = 0, 0
                             beast = {OnCommandMoveStart = function(self) walks = walks + 1 end,
                                      OnCommandMoveEnd = function(self) arrivals = arrivals + 1 end})");
        for (int i = 0; i < 40; ++i) {
            SceneObject& wall = SceneObject::Create("wall");
            wall.SetLayer(SceneDefault::LAYER_WALL);
            wall.transform().SetPosition({4 + 7 * float(i % 8), 1, 24 + 6 * float(i / 8)});
            wall.AddComponent<BoxCollider>([](BoxCollider& box) { box.size = {2, 2, 0.2f}; });
        }
    }
    // Returns the start of a monster's path. Fifty monsters stand in a row, and the rows are two and a half metres
    // apart.
    static Vec3 PlaceOf(int i) { return {4 + 56 * float(i % 50) / 50, 0, 4 + 2.5f * float(i / 50)}; }
    static Vec3 GoalOf(const Vec3& place, int walk) { return place + Vec3{0, 0, walk % 2 ? 0 : way}; }

    // Sends the monsters whose turn it is to the other end of their path.
    template <class Go>
    void SendThem(int count, Go go) {
        for (int i = 1 + 2 * (step % framesOfAWalk); i < count; i += 2 * framesOfAWalk)
            go(i, GoalOf(PlaceOf(i), step / framesOfAWalk));
        ++step;
    }
    void LayLongGround(int length) {
        ASNodeInfoList list;
        list.numCol = 64;
        list.numRow = length;
        for (int x = 0; x < list.numCol; ++x)
            for (int z = 0; z < length; ++z) list.nodeArray.push_back({x, 0.1f * float(z % 5), z, 1});
        GridMap::Instance().initASNodeInfoList(list);
    }
    int CountOf(const char* what) {
        this->scripts.Run(fmt::format("function Count() return {} end", what));
        return this->scripts.Function("Count").template Call<int>();
    }
};

template <class World>
struct MonsterMarch : MarchField<World> {
    std::vector<Creature*> all;

    explicit MonsterMarch(int count) : MarchField<World>(count) {
        entityscriptoptions& options = this->Options(TYPE_MONSTER);
        options.spawnSteps = std::vector<bool>(6, true);
        options.collider3D = 1;
        NetWorkProtocolParser parser;
        parser.Use(Description());
        for (int i = 0; i < count; ++i) {
            Announce(parser, 10000 + i, this->PlaceOf(i));
            Creature& monster = *all.emplace_back(this->entities->FindEntity(10000 + i));
            monster.SetLuaTable(this->scripts.Table("beast"));
        }
    }
    void Step() {
        this->SendThem(int(all.size()),
                       [this](int i, const Vec3& goal) { all[size_t(i)]->CommandServerWalk(goal, 1, false); });
        this->Frame(this->frame);
    }
    Vec3 PlaceNow(int i) const { return all[size_t(i)]->GetPosition3D(); }

private:
    static std::unique_ptr<NetWorkProtocolInfo> Description() {
        auto info = std::make_unique<NetWorkProtocolInfo>();
        PFunction record{.name = "monster", .id = 2};
        using enum eDataType;
        const std::pair<eDataType, int> fields[] = {
            {Int64, entity_def::C_HANDLE}, {Char, entity_def::C_TYPE},      {Int, entity_def::P_ID},
            {Int, entity_def::P_POS_X},    {Int, entity_def::P_POS_Y},      {Short, creature_def::P_SPEED},
            {UInt64, creature_def::P_HP},  {UInt64, creature_def::P_MAXHP}, {Int, creature_def::P_STATE}};
        for (auto [type, id] : fields) record.args.push_back({.type = type, .count = int16_t(id)});
        info->protos[0].recv.Add(record);
        info->attrstruct_typelookup["monster"];
        return info;
    }
    static void Announce(NetWorkProtocolParser& parser, int64_t handle, const Vec3& place) {
        NetPacket packet;
        packet.BeginWrite_Test();
        packet.WriteInt64(handle);
        packet.WriteByte(TYPE_MONSTER);
        packet.WriteInt(7);
        packet.WriteInt(int(place.x * 100));
        packet.WriteInt(int(place.z * 100));
        packet.WriteShort(200);
        packet.WriteUInt64(100);
        packet.WriteUInt64(100);
        packet.WriteInt(0);
        packet.WriteByte(0);  // The monster has no buffs.
        packet.BeginRead_Test(0, 2);
        packet.Seek(SEEK_SET, 0);
        parser.ParseAttr(0, 2, packet);
    }
};

}  // namespace client
