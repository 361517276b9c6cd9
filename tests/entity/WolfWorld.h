// A wolf with a body that can wear parts and have buffs. A function that is passed to the constructor can add content
// before the world starts.
//
//     WolfWorld home;
//     home.Dress();
//     home.wolf->buffs().AddClientBuff(home.Buff(5, [](buffconfig& row) { row.scale = 150; }).id);
#pragma once

#include "client/actor/slots/AttachmentSlot.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/SettingsTypes.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/tables/ActorTables.h"
#include "client/tables/BuffEffectTables.h"
#include "tests/actor/ActorWorld.h"

namespace client {

struct WolfWorld {
    ActorWorld world;
    Creature* wolf = nullptr;

    explicit WolfWorld(const std::function<void(ActorWorld& world, charModelInfo& body)>& more = {}) {
        Physics::Install(world);
        RegisterEntitySettingsTypes();
        RegisterEntityTypes();
        TableOf<entityscriptoptions>().CreateData(0);
        TableOf<buffconfig>().CreateData(0);
        charModelInfo& body =
            world.Body(1, "wolf.ab", "HP_RH HP_LH HP_WING HP_TAG_BILLBOARD", R"(, "IsRenderBody": "eBody")");
        body.Bounds = {0.0f, 1.0f, 0.0f, 0.4f, 2.0f};
        world.Body(2, "horse.ab", "HP_MOUNT HP_BEHIND").Bounds = {0.0f, 1.0f, 0.0f, 0.4f, 3.0f};
        TableOf<multimountconfig>().CreateData(1);
        multimountconfig seats;
        seats.id = 2;
        seats.SeatPoints = std::vector<std::string>{"HP_BEHIND"};
        TableOf<multimountconfig>().Add(seats);
        world.Part("HP_WING", 3, "wing.ab");
        world.Part("HP_WING", 4, "cape.ab");
        if (more) more(world, body);
        world.Start();
        AssetBundleNameLOD::Instance().Initialize({"wolf.ab", "horse.ab", "wing.ab", "cape.ab"});
        auto record = EntityAttribute::Get<monster_attr>();
        record->set_type(TYPE_MONSTER);
        record->set_handle(7);
        wolf = &SceneObject::Create("wolf").AddComponent<Creature>();
        wolf->OnCreate(7, TYPE_MONSTER, true);
        wolf->InitWithAttr(record);
        wolf->InitEntityPropertyForDisplayLogic();
    }
    ~WolfWorld() { TableOf<buffconfig>().CreateData(0); }

    void Dress() {
        wolf->ChangeBody(1);
        ASSERT_TRUE(world.RunUntil([&] { return wolf->actor()->IsBodyReady(); }));
    }
    const buffconfig& Buff(int id, const std::function<void(buffconfig&)>& fill) {
        buffconfig row;
        row.id = id;
        row.hasStateEffect = true;
        row.animatorSpeed = -1;
        fill(row);
        return *TableOf<buffconfig>().Add(std::move(row));
    }
    StateEffectManager& effects() { return *wolf->stateEffect(); }
    void Wait(float seconds) {
        for (float t = 0; t < seconds; t += 0.05f) world.Frame(0.05f);
    }
};

}  // namespace client
