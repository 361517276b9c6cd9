// Look-up textures and shaders for image effects, found by name. Stays across scenes.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Shader.h"

namespace client {

class ColorfulFXResources : public Component {
public:
    std::vector<Strong<Texture>> m_InstagramFast;
    std::vector<Strong<Shader>> m_Shaders;

    static ColorfulFXResources* Singleton() { return s_Instance.get(); }
    void Awake() override {
        s_Instance = this;
        sceneObject().KeepAcrossScenes();
    }
    Shader* FindShader(const std::string& name) const { return Find(m_Shaders, name); }
    Texture* LoadInstagramFast(const std::string& name) const { return Find(m_InstagramFast, name); }

    BOOST_DESCRIBE_CLASS(ColorfulFXResources, (Component), (m_InstagramFast, m_Shaders), (), ())

private:
    template <class T>
    static T* Find(const std::vector<Strong<T>>& list, const std::string& name) {
        for (const Strong<T>& each : list)
            if (each && each->name() == name) return each.get();
        return nullptr;
    }
    static inline Ref<ColorfulFXResources> s_Instance;
};

}  // namespace client
