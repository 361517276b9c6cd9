// An entity's buffs in detail: icon, name, stacks, time left and what they do. While there are none it calls back, so
// that its window can close.
#pragma once

#include "client/figures/windows/EntityBuffList.h"

namespace client {

class BuffItemShowList : public EntityBuffList {
public:
    void CloseUI() { CallBack(); }
    // 01:02:05; hours go on past 99. Without end another text.
    static std::string TimeText(float remaining);

    void Update() override;
    BOOST_DESCRIBE_CLASS(BuffItemShowList, (EntityBuffList), (CloseUI), (), ())

protected:
    void Fill(Row& row, const buffconfig& config) override;
    void RowsChanged(int by) override;
};

}  // namespace client
