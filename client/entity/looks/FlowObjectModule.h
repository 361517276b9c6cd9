// Objects that float beside a creature: treasure, spirit, orb, flag. There is one slot per type; a slot can hold
// several copies of the same object.
//
//     creature.flowObjectModule()->ChangeFlowObject(FlowType::FaBao, 30, FlowMode::eFollow, eOutfitParts::FABAO);
#pragma once

#include "client/actor/animation/FlowObject.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/entity/modules/IEntityModule.h"
#include "engine/core/Claimed.h"

namespace client {

struct charModelInfo;

enum class FlowType {
    FaBao = 1,
    JingLing = 2,
    Flag = 3,
    LingZhu = 4,
    Reserved5 = 5,
    Reserved6 = 6,
    Reserved7 = 7,
    Reserved8 = 8,
    Reserved9 = 9
};

class FlowObjectModule : public IEntityModule, public IOnDestroyEvent {
public:
    explicit FlowObjectModule(Creature& owner);
    ~FlowObjectModule() override;
    EntityModuleType typeID() const override { return EntityModuleType::FlowObjectModule; }
    void OnRecycle() override;
    void OnDestroy() override;

    // Replaces the object in the slot `which`. If the creature hides this part of its outfit, the slot is cleared
    // instead.
    void ChangeFlowObject(FlowType which, int id, FlowMode flowMode, int outfitPart);
    void ChangeFlagObject(int id, FlowMode flowMode);
    void DestroyFlowObjectByType(FlowType which);

    void SetFlowEnabled(bool isActive) { *enabled = isActive; }
    void SetFlowEnabled(bool isActive, Claim<bool>& claim) { claim.Set(*enabled, isActive); }
    bool isFlowEnabled() const { return *enabled; }
    void SetFlowEnabledWithType(bool isActive, FlowType flowType);
    // Show the text above all objects of that type that accompany the creature.
    void SetChat(FlowType which, const std::string& str);
    void SetChatDialogue(FlowType which, const std::string& str, float time);

private:
    class Follower;
    struct Slot {
        int assetID = 0;
        std::vector<std::unique_ptr<Follower>> followers;
    };
    void BeginLife() override { enabled.emplace(true, Claimed<bool>::Changed(this, &FlowObjectModule::EnableAll)); }
    void EnableAll(const bool& isActive);
    void ForEachFlowObject(FlowType which, const std::function<void(FlowObject&)>& call);
    const charModelInfo* Begin(FlowType which, int id, int outfitPart);

    Creature& m_Owner;
    std::map<FlowType, Slot> m_FlowGameObjects;
    std::optional<Claimed<bool>> enabled;  // whether the objects are shown; recreated for each use from the pool
};

}  // namespace client
