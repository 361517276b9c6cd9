// Updates widgets with the level, health, mana and combat power of an entity. Widgets that a window doesn't have are
// skipped.
//
//     listener.SetTarget(wolf.handle());        // 0: no entity
#pragma once

#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/net/EntityAttribute.h"

namespace client {

class CSGUIEntityAttributeListenerBase : public Component {
public:
    Ref<CSGUIProgressbarBase> m_HPBar, m_MPBar;
    Ref<Text> m_HPBarValue, m_FightValue, m_LevelValue;

    virtual void SetTarget(int64_t handle) = 0;

    void OnDestroy() override { Follow(nullptr); }

    BOOST_DESCRIBE_CLASS(CSGUIEntityAttributeListenerBase, (Component),
                         (m_HPBar, m_MPBar, m_HPBarValue, m_FightValue, m_LevelValue, SetTarget), (), ())

protected:
    // Shows the current values and then each change. If `record` is null, the last values stay.
    void Follow(CountedPtr<entity_attr> record);
    const CountedPtr<entity_attr>& record() const { return record_; }

private:
    template <class T>
    void OnChange(int32_t key, T, T) {
        Show(key, true);
    }
    void Show(int key, bool animated);
    void ShowShare(const Ref<CSGUIProgressbarBase>& bar, double value, double most, bool animated) const;

    CountedPtr<entity_attr> record_;
};

class CSGUIEntityAttributeListener : public CSGUIEntityAttributeListenerBase {
public:
    void SetTarget(int64_t handle) override;
    BOOST_DESCRIBE_CLASS(CSGUIEntityAttributeListener, (CSGUIEntityAttributeListenerBase), (), (), ())
};

// Always shows the values of the local player.
class CSGUIPlayerAttributeListener : public CSGUIEntityAttributeListenerBase {
public:
    void SetTarget(int64_t handle) override;  // throws NotImplemented
    void Update() override;
    BOOST_DESCRIBE_CLASS(CSGUIPlayerAttributeListener, (CSGUIEntityAttributeListenerBase), (), (), ())
};

}  // namespace client
