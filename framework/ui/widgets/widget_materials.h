// What widgets are drawn with: one value for a whole group of them, and a texture that a camera draws for one.
#pragma once

#include "engine/render/camera.h"
#include "engine/render/render_texture.h"
#include "engine/ui/image.h"
#include "engine/ui/tween.h"
#include "framework/core/namespace.h"

#include <map>

namespace framework {

// Sets values of the widgets' shader for a group, such as a reward that turns grey once it was taken. Others that look the same
// are not touched.
//
//   m_Reward->SetFloatParameter(UIShaderParameterController::c_Gray, bClaimed);
//
// A switch reaches it as <p target="Reward" kind="GroupGray" values="claimed: 1"/>.
class UIShaderParameterController : public Component {
public:
    static constexpr const char* c_Gray = "_GrayScale_Intensity";          // 0..1
    void SetFloatParameter(const std::string& i_Parameter, float i_Value); // kept until it is created
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnDestroyed() override { GiveBack(); }

private:
    void Apply();
    void GiveBack();
    struct Taken {
        Ref<Visual> widget;
        std::shared_ptr<Material> before;
    };
    std::vector<Ref<Visual>> m_Widgets; // none named: all below, also those that came since
    std::map<std::string, float> m_Parameters;
    std::vector<Taken> m_Taken;
    bool m_bCreated = false;
};

// Lets values of the shader run, for the group on the same object. A curve that overshoots does not take them beyond their
// ends.
//
//   <UIShaderParameterController/><TweenShader duration="0.4"><values><v name="_GrayScale_Intensity"/></values></TweenShader>
class TweenShader : public Tween {
public:
    struct Value {
        std::string name;
        float from = 0, to = 1;
        void Visit(Fields& v);
    };
    std::vector<Value> values;
    void Visit(Fields& v) override;

protected:
    void Apply(float i_Value, bool) override;
};

// A texture as wide as a part of the screen, and of its shape: a camera draws into it, and an image shows it.
class TextureResizer : public Component {
public:
    RenderTexture* runtimeRenderTexture() const { return m_Texture.get(); }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnLateUpdate() override { Fit(); }
    void OnDestroyed() override;

private:
    void Fit();
    float m_MinTextureWidth = 1024, m_ScreenSizeMultiplier = 0.5f;
    Ref<TextureImage> m_Image;
    Ref<Camera> m_Camera;
    std::unique_ptr<RenderTexture> m_Texture;
};

} // namespace framework
