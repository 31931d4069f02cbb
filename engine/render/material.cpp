/*
 * Keeps the properties of a surface by name, stores them with its settings and hands them to a
 * shader program. One map holds numbers, colours, lists and textures alike, and the type held by
 * an entry decides what happens to it.
 */
#include "engine/render/material.h"

#include "engine/objects/fields.h"
#include "engine/render/gl.h"

namespace engine {

namespace {
struct NamedColor {
    std::string name;
    Color value;
    void Visit(Fields& v) {
        v("name", name);
        v("value", value);
    }
};
struct NamedNumber {
    std::string name;
    float value = 0;
    void Visit(Fields& v) {
        v("name", name);
        v("value", value);
    }
};
} // namespace

// Serves both reading and writing. The map goes out as two plain lists, so number lists, vectors
// and textures are not stored. Reading sets the names it gets and removes none that were there.
void Material::Visit(Fields& v) {
    std::vector<NamedColor> colors;
    std::vector<NamedNumber> numbers;
    for (const auto& [name, value] : m_Values) {
        if (auto* color = std::get_if<Color>(&value)) colors.push_back({name, *color});
        if (auto* number = std::get_if<float>(&value)) numbers.push_back({name, *number});
    }
    v("shader", shader);
    v("queue", queue);
    v("twoSided", bTwoSided);
    v("colors", colors);
    v("numbers", numbers);
    if (!v.IsReading()) return;
    for (const auto& color : colors) Set(color.name, color.value);
    for (const auto& number : numbers) Set(number.name, number.value);
}

// A missing name and a value of another type both give 0.
float Material::GetFloat(const std::string& i_Name) const {
    auto it = m_Values.find(i_Name);
    const float* value = it == m_Values.end() ? nullptr : std::get_if<float>(&it->second);
    return value ? *value : 0;
}
Color Material::GetColor(const std::string& i_Name) const {
    auto it = m_Values.find(i_Name);
    const Color* value = it == m_Values.end() ? nullptr : std::get_if<Color>(&it->second);
    return value ? *value : Color();
}

static Color Linear(const Color& c) { // authored as seen on a screen
    // A middle grey of 0.5 becomes about 0.22; alpha is a share and not a brightness, so it stays
    // as it is.
    auto part = [](float f) { return std::pow(f, 2.2f); };
    return {part(c.r), part(c.g), part(c.b), c.a};
}

void Material::Apply(gl::Program& i_Program) const {
    // Textures take units from here upwards in the order of their names, and an empty reference
    // still takes one, with a white texture.
    int unit = 6; // the first ones hold what all shaders share
    for (const auto& [name, value] : m_Values) {
        const char* n = name.c_str();
        if (auto* number = std::get_if<float>(&value))
            i_Program.Set(n, *number);
        else if (auto* color = std::get_if<Color>(&value))
            i_Program.Set(n, Linear(*color));
        else if (auto* list = std::get_if<std::vector<float>>(&value))
            i_Program.Set(n, list->data(), int(list->size()));
        else if (auto* vectors = std::get_if<std::vector<Vector4>>(&value))
            i_Program.Set(n, *vectors);
        else if (auto* texture = std::get_if<Ref<Texture>>(&value))
            i_Program.SetTexture(n, unit++, *texture ? (*texture)->gpuId() : Texture::White().gpuId());
    }
}

} // namespace engine

template struct engine::Class<engine::Material>;
