// The colours of renderers, to let them fade without touching their materials.
//
//     colours.Add(renderer);         // nothing for a material without a colour
//     colours.Show(0.5f);            // half there
//     colours.Clear();               // as they were
#pragma once

#include "client/Common.h"
#include "engine/render/Renderer.h"

namespace client {

class FadedColours {
public:
    void Add(Renderer& renderer);
    void Show(float share) const;  // 0 to 1
    void Clear();

private:
    struct Entry {
        Ref<Renderer> renderer;
        int property;
        Color shown;
    };
    std::vector<Entry> m_MaterialInfos;
};

}  // namespace client
