// The colours of renderers, to let them fade without touching their materials.
//
//     colours.Add(renderer);         // nothing for a material without a colour
//     colours.Show(0.5f);            // half there
//     colours.Clear();               // as they were
#pragma once

#include "client/render/MaterialPropertyBlockColor.h"

namespace client {

class FadedColours {
public:
    void Add(Renderer& renderer);
    void Show(float share) const;  // 0 to 1
    void Clear();

private:
    std::vector<std::unique_ptr<MaterialPropertyBlockColor>> m_MaterialInfos;
};

}  // namespace client
