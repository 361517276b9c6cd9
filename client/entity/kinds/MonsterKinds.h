// Special monsters: those with a human model, summoned creatures, and additional hit areas of large monsters.
#pragma once

#include "client/entity/kinds/Monster.h"

namespace client {

// A monster with a human model. It is neutral unless its type names a camp.
class HumanMonster : public Monster {
public:
    int GetCampValueByMonsterType() const override;

    BOOST_DESCRIBE_CLASS(HumanMonster, (Monster), (), (), ())
};

// A summoned creature. It appears facing the same way as its owner.
class Summon : public Monster {
public:
    void InitAIProperty() override;

    BOOST_DESCRIBE_CLASS(Summon, (Monster), (), (), ())
};

// An additional hit area of a large monster. Scripts create it and link it to the monster.
class MonsterHitTestCreature : public Monster {
public:
    bool useParentMonsterData = false;
    Ref<Monster> parentMonster;

    int64_t networkHandle() const override { return Parent() ? Parent()->networkHandle() : Monster::networkHandle(); }
    const std::string& stringHandle() const override {
        return Parent() ? Parent()->stringHandle() : Monster::stringHandle();
    }
    // Nobody may go on attacking a dead monster through one of its areas.
    bool IsDead() const override { return Monster::IsDead() || (Parent() && Parent()->IsDead()); }
    const std::string& entityName() const override { return Parent() ? Parent()->entityName() : Monster::entityName(); }
    const monsterconfig* config() const override { return Parent() ? Parent()->config() : Monster::config(); }
    const monstertype* typeconfig() const override { return Parent() ? Parent()->typeconfig() : Monster::typeconfig(); }

    void BeginLife() override {
        Monster::BeginLife();
        useParentMonsterData = false;
        parentMonster = nullptr;
    }

    BOOST_DESCRIBE_CLASS(MonsterHitTestCreature, (Monster), (useParentMonsterData, parentMonster), (), ())

private:
    const Monster* Parent() const { return useParentMonsterData ? parentMonster.get() : nullptr; }
};

}  // namespace client
