#include "engine/ui/font.h"

#include "engine/objects/asset.h"
#include "engine/text/log.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_STROKER_H

#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {

struct Font::Faces {
    std::vector<FT_Face> faces; // the own first, then the fallback
    std::unordered_map<uint64_t, Glyph> glyphs;
    int generation = 0;
};

namespace {
FT_Library Library() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}
FT_Face Open(const char* i_File) {
    static std::map<std::string, FT_Face> s_Open;
    auto [it, bNew] = s_Open.try_emplace(i_File, nullptr);
    if (bNew && FT_New_Face(Library(), (Assets::root() + "/fonts/" + i_File + ".ttf").c_str(), 0, &it->second) != 0) {
        Log::Error("The font {} cannot be read", i_File);
        it->second = nullptr;
    }
    return it->second;
}
} // namespace

Font& Font::Get(std::string_view i_Name) {
    static auto& s_Fonts = *new std::map<std::string, std::unique_ptr<Font>, std::less<>>; // for the whole run
    auto it = s_Fonts.find(i_Name);
    if (it == s_Fonts.end()) it = s_Fonts.emplace(std::string(i_Name), std::unique_ptr<Font>(new Font(i_Name))).first;
    return *it->second;
}

Font::Font(std::string_view i_Name) : m_Faces(new Faces) {
    const char* file = i_Name == "heading"            ? "RobotoCondensed-Bold"
                       : i_Name == "condensed"        ? "RobotoCondensed-Regular"
                       : i_Name == "condensed-medium" ? "RobotoCondensed-Medium"
                       : i_Name == "medium"           ? "Roboto-Medium"
                                                      : "Roboto-Regular";
    for (const char* name : {file, "DroidSansFallbackFull", "NanumSquareR"})
        if (FT_Face face = Open(name)) m_Faces->faces.push_back(face);
}

const Glyph& Font::GetGlyph(char32_t i_Character, int i_PixelSize, int i_Outline) {
    if (std::exchange(m_Faces->generation, Atlas::generation()) != Atlas::generation()) m_Faces->glyphs.clear();
    uint64_t key = uint64_t(i_Character) | uint64_t(i_PixelSize) << 24 | uint64_t(i_Outline) << 40;
    auto [it, bNew] = m_Faces->glyphs.try_emplace(key);
    if (!bNew) return it->second;
    Glyph glyph;
    FT_Face face = nullptr;
    for (FT_Face candidate : m_Faces->faces)
        if (!face && FT_Get_Char_Index(candidate, i_Character)) face = candidate;
    if (!face && !m_Faces->faces.empty()) face = m_Faces->faces[0];
    if (!face) return it->second;
    FT_Set_Pixel_Sizes(face, 0, FT_UInt(i_PixelSize));
    if (FT_Load_Char(face, i_Character, FT_LOAD_TARGET_LIGHT | (i_Outline ? FT_LOAD_NO_BITMAP : 0)) != 0) return it->second;
    glyph.advance = float(face->glyph->advance.x) / 64;
    FT_Glyph image = nullptr;
    FT_Get_Glyph(face->glyph, &image);
    if (i_Outline) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(Library(), &stroker);
        FT_Stroker_Set(stroker, i_Outline * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&image, stroker, 0, 1);
        FT_Stroker_Done(stroker);
    }
    FT_Glyph_To_Bitmap(&image, FT_RENDER_MODE_NORMAL, nullptr, 1);
    auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(image);
    int width = int(bitmap->bitmap.width), height = int(bitmap->bitmap.rows);
    if (width > 0 && height > 0) {
        std::vector<uint8_t> pixels(size_t(width) * size_t(height) * 4, 255);
        for (int y = 0; y < height; ++y) // the atlas counts rows from below
            for (int x = 0; x < width; ++x)
                pixels[(size_t(height - 1 - y) * size_t(width) + size_t(x)) * 4 + 3] = bitmap->bitmap.buffer[y * bitmap->bitmap.pitch + x];
        int generation = Atlas::generation();
        glyph.region = Atlas::Add(width, height, pixels.data());
        if (generation != Atlas::generation()) { // the older letters are gone with the old atlas
            m_Faces->glyphs.clear();
            m_Faces->generation = Atlas::generation();
        }
        glyph.left = float(bitmap->left), glyph.top = float(bitmap->top);
        glyph.bDrawn = true;
    }
    FT_Done_Glyph(image);
    return m_Faces->glyphs[key] = glyph;
}

float Font::ascender(int i_PixelSize) const {
    if (m_Faces->faces.empty()) return float(i_PixelSize);
    FT_Face face = m_Faces->faces[0];
    return float(face->ascender) * float(i_PixelSize) / float(face->units_per_EM);
}
float Font::lineHeight(int i_PixelSize) const {
    if (m_Faces->faces.empty()) return float(i_PixelSize) * 1.2f;
    FT_Face face = m_Faces->faces[0];
    return float(face->height) * float(i_PixelSize) / float(face->units_per_EM);
}

} // namespace engine
