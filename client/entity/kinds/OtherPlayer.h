// Another player, moved by the server. Whether the local player may attack this one depends on the attributes of both.
#pragma once

#include "client/entity/kinds/Avatar.h"
#include "client/entity/settings/SwitchPriorities.h"

namespace client {

class OtherPlayer : public Avatar {
public:
    int GetSwitchPriority() const override { return SwitchPriorities::OtherPlayerSwitchPriority; }
    float AttackSpeed() const override { return RecordAttackSpeed(); }
    int64_t MP() const override { return GetAttrInt(creature_def::P_MP); }

    void InitAIProperty() override;
    bool IntAttrChangeHandler(int key, int old_value) override;
    bool UIntAttrChangeHandler(int key, uint32_t old_value) override;
    void OnUlongChange(int key, uint64_t new_value, uint64_t old_value) override;

    void OnCommandTeleportComplete() override;
    bool CommandDead(bool kick, int dispear, int64_t killer) override;
    void OnRecycle(bool onDestroy) override;

    BOOST_DESCRIBE_CLASS(OtherPlayer, (Avatar), (), (), ())

private:
    void RefreshCamp();
};

}  // namespace client
