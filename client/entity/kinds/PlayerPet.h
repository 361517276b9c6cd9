// A pet controlled by this client: it has an AI (gamestate/ai/pet) and starts its casts itself.
#pragma once

#include "client/entity/kinds/Pet.h"
#include "engine/core/Claimed.h"

namespace client {

class PlayerPetBase : public Pet {
public:
    int AIConfigID = 0;  // row of the pets' AI table

    float AttackSpeed() const override { return RecordAttackSpeed(); }
    void InitAIProperty() override;
    void SetupAIParams();
    void SetCampValue(int) override;    // ignores the argument and sets the owner's camp; skills can't hit the pet
    LoadModule* loadModule() override;  // loads changes of appearance without delay

    bool CommandIdle() override;
    bool CommandRelive() override;
    // The AI is disabled during a teleport.
    bool CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw,
                         bool isTeleportPoint) override;
    void OnCommandTeleportComplete() override;
    void BeginLife() override;

    BOOST_DESCRIBE_CLASS(PlayerPetBase, (Pet), (AIConfigID, SetupAIParams, InitAIProperty, CommandRelive, AttackSpeed),
                         (), ())

protected:
    // Creates OwnSkills, whose casts are decided by this client.
    std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind) override;

private:
    Claim<bool> onTheWay_;  // disables the AI during a teleport
};

class PlayerPet : public PlayerPetBase {
public:
    void InitProperty() override;

    BOOST_DESCRIBE_CLASS(PlayerPet, (PlayerPetBase), (InitProperty), (), ())
};

}  // namespace client
