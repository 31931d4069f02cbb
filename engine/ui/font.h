// Letters drawn at the size in which the screen shows them. What the text face lacks comes from one that has all scripts
// of the game's languages.
#pragma once

#include "engine/ui/atlas.h"

#include <string_view>

namespace engine {

struct Glyph {
    AtlasRegion region;
    float left = 0, top = 0; // from the pen on the baseline, in pixels
    float advance = 0;
    bool bDrawn = false;
};

class Font {
public:
    // "text", "medium", "condensed", "condensed-medium", "heading".
    static Font& Get(std::string_view i_Name);

    const Glyph& GetGlyph(char32_t i_Character, int i_PixelSize, int i_Outline = 0); // outline in quarter pixels
    float ascender(int i_PixelSize) const;
    float lineHeight(int i_PixelSize) const;

    struct Faces;
private:
    explicit Font(std::string_view i_Name);
    Faces* m_Faces;
};

} // namespace engine
