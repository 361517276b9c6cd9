// Base class of an entity's buff lists: one row for each buff that has an icon, in order of arrival.
//
//     list:SetTarget(hero.handle, function() ... end)
#pragma once

#include "client/figures/windows/CSGUIEntityBufferListenerBase.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/SceneObject.h"

namespace client {

struct buffconfig;

class EntityBuffList : public CSGUIEntityBufferListenerBase {
public:
    using Buff = IEntityBuffEventListener::Buff;

    Ref<SceneObject> m_IteamPrefab;
    Ref<Transform> m_GridRoot;
    std::string Buff_IconPath = "icon_buff_";  // prefix; the icon's number is appended

    // Shows the buffs of another entity. Does nothing if the handle is unchanged.
    void SetTarget(int64_t handle, const Click& click) override;
    int rowCount() const { return int(rows_.size()); }

    void OnInitBuff(const std::vector<Buff>* buffs) override;
    void OnAddBuff(const Buff& buff) override;
    void OnUpdateBuff(const Buff& buff) override;
    void OnRemoveBuff(const Buff& buff) override;
    void OnClearBuff(bool entityRemoved) override;

    BOOST_DESCRIBE_CLASS(EntityBuffList, (CSGUIEntityBufferListenerBase), (m_IteamPrefab, m_GridRoot, Buff_IconPath),
                         (), ())

protected:
    struct Row {
        Ref<SceneObject> object;
        Buff buff;
    };
    virtual void Fill(Row& row, const buffconfig& config) = 0;
    virtual void RowsChanged(int by) {}
    // called after the entity got or lost a buff, even if the list shows no row for it
    virtual void Told(const Buff& buff) {}
    void CallBack(int first = 0, int second = 0, int third = 0);

    void ShowIcon(Transform* place, const std::string& icon) const;
    std::string IconOf(const buffconfig& config) const;
    static void Write(const Transform* place, const std::string& text);

    // Describe() writes the description of a buff for its level and number of stacks into `text`. It returns NoLevel or
    // NoLayer if the table lacks that level or number, and None if the buff has no stacks.
    enum class Description { None, NoLevel, NoLayer, Text };
    static Description Describe(const otherPlayerbufferStruct& buff, const buffconfig& config, std::string& text);

    OrderedMap<int64_t, Row> rows_;  // by buff handle

private:
    void ClearRows();
};

// A row of icons. Clicking one of them calls back.
class ActiverBuffMinList : public EntityBuffList {
public:
    void OnUpdateBuff(const Buff&) override {}
    BOOST_DESCRIBE_CLASS(ActiverBuffMinList, (EntityBuffList), (), (), ())

protected:
    void Fill(Row& row, const buffconfig& config) override;
};

}  // namespace client
