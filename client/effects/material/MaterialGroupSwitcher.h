// Materials that templates keep for later: an effect's other colours, a creature's other skins, one keyword.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

// On an effect: dresses its renderers when it is played with a material group. Every entry counts, whatever its number.
struct MaterialGroupData {
    int id = 0;
    std::vector<Strong<Material>> sharedMaterials;
    Ref<Renderer> renderer;
    std::string rendererName;  // a path below the effect, in place of `renderer`
};
BOOST_DESCRIBE_STRUCT(MaterialGroupData, (), (id, sharedMaterials, renderer, rendererName))

class MaterialGroupSwitcher : public Component {
public:
    std::vector<MaterialGroupData> materialGroup;
    void Apply(int id) { Apply(id, transform()); }
    void Apply(int id, const Transform& root);
    BOOST_DESCRIBE_CLASS(MaterialGroupSwitcher, (Component), (materialGroup), (), ())
};

// On a creature's model: one skin after another, and back.
struct MaterialSwitcherGroup {
    int id = 0;
    std::vector<Strong<Material>> materials;
};
BOOST_DESCRIBE_STRUCT(MaterialSwitcherGroup, (), (id, materials))

class MaterialSwitcher : public Component {
public:
    int mMaterialID = 0;
    std::vector<MaterialSwitcherGroup> mMaterialGroup;
    Ref<Renderer> mRenderer;
    void Change(int id);
    void Restore();
    BOOST_DESCRIBE_CLASS(MaterialSwitcher, (Component), (mMaterialID, mMaterialGroup, mRenderer, Change, Restore), (),
                         ())

private:
    void Show(int id);
    std::vector<int> mMaterialIDStack;
};

class MaterialKeyword : public Component {
public:
    std::string m_keyword;
    bool m_flag = false;
    void ApplyKeyword();
    void ApplyGlobalKeyword();
    BOOST_DESCRIBE_CLASS(MaterialKeyword, (Component), (m_keyword, m_flag, ApplyKeyword, ApplyGlobalKeyword), (), ())
};

}  // namespace client
