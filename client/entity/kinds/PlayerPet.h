// A pet that this client runs: it thinks (gamestate/ai/pet) and casts by itself.
#pragma once

#include "client/entity/kinds/Pet.h"
#include "engine/core/Claimed.h"

namespace client {

class PlayerPetBase : public Pet {
public:
    int AIConfigID = 0;  // its row of the pets' table

    float AttackSpeed() const override { return RecordAttackSpeed(); }
    void InitAIProperty() override;
    void SetupAIParams();
    void SetCampValue(int) override;    // always its owner's; no skill hits it
    LoadModule* loadModule() override;  // its looks wait for nobody

    bool CommandIdle() override;
    bool CommandRelive() override;
    // It doesn't think on the way.
    bool CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw,
                         bool isTeleportPoint) override;
    void OnCommandTeleportComplete() override;
    void BeginLife() override;

    BOOST_DESCRIBE_CLASS(PlayerPetBase, (Pet), (AIConfigID, SetupAIParams, InitAIProperty, CommandRelive, AttackSpeed),
                         (), ())

protected:
    std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind) override;  // casts by itself

private:
    Claim<bool> onTheWay_;  // of its mind
};

class PlayerPet : public PlayerPetBase {
public:
    void InitProperty() override;

    BOOST_DESCRIBE_CLASS(PlayerPet, (PlayerPetBase), (InitProperty), (), ())
};

}  // namespace client
