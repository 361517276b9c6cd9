#include "client/figures/windows/CSGUIEntityAttributeListener.h"

#include "client/entity/control/FindCreature.h"
#include "client/entity/world/EntityManager.h"
#include "engine/math/Numbers.h"

namespace client {

void CSGUIEntityAttributeListenerBase::Follow(CountedPtr<entity_attr> record) {
    using Self = CSGUIEntityAttributeListenerBase;
    const auto listen = [&](auto operation) {
        operation(record_->OnIntChangeEvent, &Self::OnChange<int32_t>);
        operation(record_->OnUIntChangeEvent, &Self::OnChange<uint32_t>);
        operation(record_->OnLongChangeEvent, &Self::OnChange<int64_t>);
        operation(record_->OnUlongChangeEvent, &Self::OnChange<uint64_t>);
    };
    if (record_) listen([this](auto& changes, auto handler) { changes.Remove({this, handler}); });
    record_ = std::move(record);
    if (!record_) return;
    listen([this](auto& changes, auto handler) { changes.Add({this, handler}); });
    for (int key : {creature_def::P_HP, creature_def::P_MP, actor_def::P_FIGHT_VALUE, creature_def::P_LEVEL})
        Show(key, false);
}

// Updates the widgets that show the attribute `key`. Reads its value from the record, because the server may send it as
// any number type.
void CSGUIEntityAttributeListenerBase::Show(int key, bool animated) {
    const auto* life = dynamic_cast<const creature_attr*>(record_.get());
    const auto* person = dynamic_cast<const actor_attr*>(life);
    if (!life) return;
    if (key == creature_def::P_HP || key == creature_def::P_MAXHP) {
        ShowShare(m_HPBar, double(life->hp()), double(life->maxHP()), animated);
        if (m_HPBarValue) m_HPBarValue->SetText(std::to_string(life->hp()));
    } else if (key == creature_def::P_LEVEL) {
        if (m_LevelValue) m_LevelValue->SetText(std::to_string(life->level()));
    } else if (person && (key == creature_def::P_MP || key == creature_def::P_MAXMP)) {
        ShowShare(m_MPBar, double(life->mp()), double(life->maxMP()), animated);
    } else if (person && key == actor_def::P_FIGHT_VALUE) {
        if (m_FightValue) m_FightValue->SetText(std::to_string(person->fightValue()));
    }
}

void CSGUIEntityAttributeListenerBase::ShowShare(const Ref<CSGUIProgressbarBase>& bar, double value, double most,
                                                 bool animated) const {
    if (!bar) return;
    const int shown = most > 0 ? ToInt(value / most * bar->Max) : 0;
    animated ? bar->Animate(shown, -1) : bar->SetValue(shown);
}

void CSGUIEntityAttributeListener::SetTarget(int64_t handle) {
    const Creature* creature = FindCreature(handle);
    Follow(creature ? creature->EntityAttr() : nullptr);
}

void CSGUIPlayerAttributeListener::SetTarget(int64_t) {
    throw NotImplemented("a CSGUIPlayerAttributeListener always follows the local player");
}
void CSGUIPlayerAttributeListener::Update() {
    const Creature* player = EntityManager::MainPlayer();
    entity_attr* now = player ? player->EntityAttr() : nullptr;
    if (now && now != record().get()) Follow(now);
}

}  // namespace client
