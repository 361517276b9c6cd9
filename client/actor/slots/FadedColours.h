// Fades renderers by changing their colours, without changing their materials.
//
//     colours.Add(renderer);         // ignores materials without a colour
//     colours.Show(0.5f);            // half transparent
//     colours.Clear();               // restores the colours
#pragma once

#include "client/render/MaterialPropertyBlockColor.h"

namespace client {

class FadedColours {
public:
    void Add(Renderer& renderer);
    void Show(float share) const;  // `share` from 0 (invisible) to 1
    void Clear();

private:
    std::vector<std::unique_ptr<MaterialPropertyBlockColor>> m_MaterialInfos;
};

}  // namespace client
