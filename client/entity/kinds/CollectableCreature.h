// Something that players can gather, such as a herb or a chest.
#pragma once

#include "client/entity/kinds/NPC.h"

namespace client {

struct monstertype;

class CollectableCreature : public NPCBase {
public:
    const monsterconfig* m_MonsterConfig = nullptr;
    const monstertype* m_MonsterTypeConfig = nullptr;

    void InitProperty() override;
    // Shows the name in the colour of the monster type.
    void SetHUDName(const std::string& name, bool fadeout) override;
    void DoNormalCommandDead(bool kick, int dispear, bool isBaiShi, float delayRemove, int64_t killer) override;
    void DespawnSelf_Impl(float delay) override;
    bool showShadow() const override { return IsVisible() && NPCBase::showShadow(); }
    void BeginLife() override;

    BOOST_DESCRIBE_CLASS(CollectableCreature, (NPCBase), (), (), ())

private:
    float m_DespawnTime = 0;
};

}  // namespace client
