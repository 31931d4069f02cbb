// Letters drawn at the size in which the screen shows them. What the text face lacks comes from one that has all scripts
// of the game's languages.
#pragma once

#include "engine/ui/atlas.h"

#include <memory>
#include <string_view>

namespace engine {

struct Glyph {
    float left = 0, top = 0, width = 0, height = 0; // from the pen on the baseline, in pixels
    Vector4 uv;
    bool bKnown = false, bDrawn = false;
};

class Font {
public:
    // "text", "medium", "condensed", "condensed-medium", "heading".
    static Font& Get(std::string_view i_Name);
    ~Font();

    // Widths and heights are parts of the letters' size, so that a text is laid out before anything is drawn.
    float Advance(char32_t i_Character) const;
    float Between(char32_t i_Left, char32_t i_Right) const; // added to the advance of the left one
    float ascender() const { return m_Ascender; }
    float lineHeight() const { return m_LineHeight; }

    // Of one size, kind of outline and place within a pixel.
    class Page {
    public:
        const Glyph& Get(char32_t i_Character);

    private:
        friend class Font;
        Font* m_Font = nullptr;
        int m_PixelSize = 0, m_Outline = 0, m_Shift = 0, m_Generation = -1;
        std::unique_ptr<Glyph[]> m_Common; // letters, digits and signs of Latin scripts
        struct Others;
        std::shared_ptr<Others> m_Others;
    };
    static constexpr int c_Shifts = 4; // small letters are drawn for each quarter of a pixel
    Page& GetPage(int i_PixelSize, int i_Outline = 0, int i_Shift = 0); // outline in quarter pixels

private:
    struct Faces;
    struct Letter;
    explicit Font(std::string_view i_Name);
    float Kern(char32_t i_Left, char32_t i_Right) const;
    const Letter& Find(char32_t i_Character) const;
    void Draw(char32_t i_Character, const Page& i_Page, Glyph& o_Glyph) const;
    std::unique_ptr<Faces> m_Faces;
    float m_Ascender = 1, m_LineHeight = 1.2f;
};

} // namespace engine
