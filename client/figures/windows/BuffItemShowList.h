// A detailed list of an entity's buffs: icon, name, stacks, remaining time and description. Calls back while the list
// is empty, so that the window can be closed.
#pragma once

#include "client/figures/windows/EntityBuffList.h"

namespace client {

class BuffItemShowList : public EntityBuffList {
public:
    void CloseUI() { CallBack(); }
    // Formats seconds as 01:02:05. The hours may exceed 99. Returns a fixed text for buffs without an end (negative
    // values).
    static std::string TimeText(float remaining);

    void Update() override;
    BOOST_DESCRIBE_CLASS(BuffItemShowList, (EntityBuffList), (CloseUI), (), ())

protected:
    void Fill(Row& row, const buffconfig& config) override;
    void RowsChanged(int by) override;
};

}  // namespace client
