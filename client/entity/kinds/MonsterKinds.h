// Monsters of a special sort.
#pragma once

#include "client/entity/kinds/Monster.h"

namespace client {

// With the body of a person; it fights nobody unless its type says so.
class HumanMonster : public Monster {
public:
    int GetCampValueByMonsterType() const override;

    BOOST_DESCRIBE_CLASS(HumanMonster, (Monster), (), (), ())
};

// The local player has called it. It looks where he looks.
class Summon : public Monster {
public:
    void InitAIProperty() override;

    BOOST_DESCRIBE_CLASS(Summon, (Monster), (), (), ())
};

// One more body of a big monster, which can be hit for it. Scripts make and link them.
class MonsterHitTestCreature : public Monster {
public:
    bool useParentMonsterData = false;
    Ref<Monster> parentMonster;

    int64_t networkHandle() const override { return Parent() ? Parent()->networkHandle() : Monster::networkHandle(); }
    const std::string& stringHandle() const override {
        return Parent() ? Parent()->stringHandle() : Monster::stringHandle();
    }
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
