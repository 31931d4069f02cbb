// A material says how a surface looks: a shader and the values of its properties. Names that the shader does not know
// are ignored.
#pragma once

#include "engine/objects/asset.h"
#include "engine/render/texture.h"

#include <map>
#include <string>
#include <variant>
#include <vector>

namespace engine {

namespace gl {
class Program;
}

class Material : public SettingsAsset {
public:
    explicit Material(std::string i_Shader = "lit") : shader(std::move(i_Shader)) {}
    std::string shader;
    int32_t queue = 2000; // 3000 and above are drawn last, from far to near, and blended
    bool bTwoSided = false;

    using Value = std::variant<float, Color, std::vector<float>, std::vector<Vector4>, Ref<Texture>>;
    void Set(const std::string& i_Name, Value i_Value) { m_Values[i_Name] = std::move(i_Value); }
    float GetFloat(const std::string& i_Name) const;
    Color GetColor(const std::string& i_Name) const;
    bool Has(const std::string& i_Name) const { return m_Values.contains(i_Name); }
    Material Copy() const { return *this; }

    void Apply(gl::Program& i_Program) const;
    void Visit(Fields& v) override; // <color name="_Color" value="#..."/>, <number name="_Gloss" value="0.5"/>

private:
    std::map<std::string, Value> m_Values;
};

} // namespace engine
