// The buffs of an entity in a scroll view, which grows with them up to a maximum height and stays aligned with its
// background. Calls back with (buff id, number of rows, 0) when a buff is added or removed.
#pragma once

#include "client/figures/windows/EntityBuffList.h"
#include "client/gui/display/CSGUIImage.h"

namespace client {

// A row of the list, which describes one buff.
class ScrollViewBuffItem : public Component {
public:
    Ref<CSGUIImage> guiImage, guiStatusImg;
    Ref<Graphic> nameTxt, timeTxt, desTxt;

    void Show(const EntityBuffList::Buff& buff) { playerbufferStruct = buff; }
    void SetIteamTime(float remaining);
    void Update() override;
    BOOST_DESCRIBE_CLASS(ScrollViewBuffItem, (Component), (guiImage, guiStatusImg, nameTxt, timeTxt, desTxt), (), ())

private:
    EntityBuffList::Buff playerbufferStruct;
};

class ScrollViewBuffList : public EntityBuffList {
public:
    Ref<SceneObject> m_BgObj;
    Ref<RectTransform> m_ScrollViewRect;
    // icons for buffs whose time is running or paused
    std::string Buff_Star_IconPath = "image_bs_syz", Buff_Pause_IconPath = "imag_bs_djz";
    int TopPadding = 0, MaxHeight = 262;

    void Update() override;
    BOOST_DESCRIBE_CLASS(ScrollViewBuffList, (EntityBuffList),
                         (m_BgObj, m_ScrollViewRect, Buff_Star_IconPath, Buff_Pause_IconPath, TopPadding, MaxHeight),
                         (), ())

protected:
    void Fill(Row& row, const buffconfig& config) override;
    void RowsChanged(int) override { framesToFit_ = 4; }
    void Told(const Buff& buff) override { CallBack(buff->id, rowCount(), 0); }

private:
    int framesToFit_ = 0;  // frames until the layout of the rows is final
};

}  // namespace client
