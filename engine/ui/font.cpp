/*
 * Finds, measures and draws letters with FreeType. Get keeps one Font for each name, and each Font
 * has a chain of faces that Find searches in order, remembering the result. Measures come from
 * unscaled font units and need no drawing. For pictures, GetPage picks a cache by size, outline
 * and shift, and Page::Get has Draw put a missing glyph into the shared Atlas. These caches begin
 * anew when the atlas changes its generation.
 */
#include "engine/ui/font.h"

#include "engine/objects/asset.h"
#include "engine/text/log.h"
#include "engine/text/player_culture.h"
#include "engine/text/right_to_left.h"
#include "engine/ui/kerning.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_STROKER_H

#include <array>
#include <map>
#include <unordered_map>
#include <vector>

namespace engine {

constexpr char32_t c_Common = 0x250; // characters below have a place in a table of their own

struct Font::Letter {
    FT_Face face = nullptr;
    unsigned index = 0;
    float advance = -1; // not looked up yet
};
// References to letters and pages are handed out while more are added. That works because an
// unordered_map leaves its elements in place when it grows.
struct Font::Faces {
    std::vector<FT_Face> faces; // the own first, then the fallbacks
    std::unique_ptr<Kerning> kerning;
    mutable std::vector<float> latin; // between the first 128 characters, unknown where it is above 9
    mutable std::array<Letter, c_Common> common;
    mutable std::unordered_map<char32_t, Letter> others;
    std::unordered_map<uint64_t, Page> pages;
};
struct Font::Page::Others {
    std::unordered_map<char32_t, Glyph> glyphs;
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
// Remembers failures as null, too, so a missing file is reported once. Faces are not closed, which
// lets several fonts share them and lets Get throw fonts away without harm to the next ones.
FT_Face Open(const std::string& i_Path, int i_Face = 0) {
    static std::map<std::pair<std::string, int>, FT_Face> s_Open;
    auto [it, bNew] = s_Open.try_emplace({i_Path, i_Face}, nullptr);
    if (bNew && FT_New_Face(Library(), i_Path.c_str(), i_Face, &it->second) != 0) {
        Log::Error("The font {} cannot be read", i_Path);
        it->second = nullptr;
    }
    return it->second;
}

// One file has the scripts of East Asia, in a face for each of their languages: a character is written differently in Japan and
// in China. It is ten times the size of all other fonts, so the system keeps it.
constexpr const char* c_EastAsianFonts = "/usr/share/fonts/opentype/noto/NotoSansCJK-";
// This one has the scripts of names from everywhere else, Arabic and Hebrew among them. Each desktop has it.
constexpr const char* c_OtherFonts = "/usr/share/fonts/truetype/dejavu/DejaVuSans";
// The number of the face within the collection file; every language but Korean and Chinese gets 0.
int EastAsianFace() {
    const std::string_view language = PlayerCulture::Current().language();
    return language == "Korean" ? 1 : language == "Chinese" ? 2 : 0;
}
} // namespace

// A change of the culture destroys all fonts, so a reference from here, or a page of it, must not
// be kept beyond that.
Font& Font::Get(std::string_view i_Name) {
    static auto& s_Fonts = *new std::map<std::string, std::unique_ptr<Font>, std::less<>>; // for the whole run
    static const PlayerCulture* s_Reader = nullptr;
    if (s_Reader != &PlayerCulture::Current()) { // he knows other forms of the same characters
        s_Reader = &PlayerCulture::Current();
        s_Fonts.clear();
    }
    auto it = s_Fonts.find(i_Name);
    if (it == s_Fonts.end()) it = s_Fonts.emplace(std::string(i_Name), std::unique_ptr<Font>(new Font(i_Name))).first;
    return *it->second;
}
Font::~Font() = default;

Font::Font(std::string_view i_Name) : m_Faces(std::make_unique<Faces>()) {
    static constexpr std::pair<std::string_view, const char*> c_Files[] = {
        {"heading", "RobotoCondensed-Bold"},
        {"condensed", "RobotoCondensed-Regular"},
        {"condensed-medium", "RobotoCondensed-Medium"},
        {"medium", "Roboto-Medium"}};
    // Stays for "text" and for any name that is not in the list.
    const char* file = "Roboto-Regular";
    for (const auto& [name, itsFile] : c_Files)
        if (i_Name == name) file = itsFile;
    // The fallback fonts are opened in regular and bold only, so the medium names take bold along
    // with the heading.
    const bool bStrong = i_Name == "heading" || i_Name.ends_with("medium");
    // The order is the order of preference in Find. A face that cannot be opened is left out, and
    // the next one then takes its place as the first.
    if (FT_Face own = Open(Assets::root() + "/fonts/" + file + ".ttf")) m_Faces->faces.push_back(own);
    if (FT_Face other = Open(c_EastAsianFonts + std::string(bStrong ? "Bold.ttc" : "Regular.ttc"), EastAsianFace()))
        m_Faces->faces.push_back(other);
    if (FT_Face other = Open(c_OtherFonts + std::string(bStrong ? "-Bold.ttf" : ".ttf")))
        m_Faces->faces.push_back(other);
    // Without any face the default ascender and line height stay, and kerning stays null; Kern
    // returns before it would use it.
    if (m_Faces->faces.empty()) return;
    FT_Face own = m_Faces->faces[0];
    m_Faces->kerning = std::make_unique<Kerning>(own);
    m_Ascender = float(own->ascender) / float(own->units_per_EM);
    m_LineHeight = float(own->height) / float(own->units_per_EM);
}

const Font::Letter& Font::Find(char32_t i_Character) const {
    Letter& letter = i_Character < c_Common ? m_Faces->common[i_Character] : m_Faces->others[i_Character];
    if (letter.advance >= 0) return letter;
    // Marks the letter as looked up before anything can fail, so a character without a face is not
    // searched for again.
    letter.advance = 0;
    if (RightToLeft::IsEnclosing(i_Character)) return letter;
    // The first face that has the character wins, since later ones are passed over once
    // letter.face is set.
    for (FT_Face face : m_Faces->faces)
        if (unsigned index = FT_Get_Char_Index(face, i_Character); index && !letter.face) {
            letter.face = face;
            letter.index = index;
        }
    // The index is still 0 here, which is the missing glyph of a font. Control characters get no
    // face, and so neither width nor picture.
    if (!letter.face && !m_Faces->faces.empty() && i_Character >= ' ')
        letter.face = m_Faces->faces[0]; // its sign for "missing"
    // Unscaled, the advance is in font units: 1024 of 2048 gives 0.5, which is 10 pixels at size
    // 20. Each face divides by its own units, as fallbacks may count differently.
    FT_Fixed advance = 0;
    if (letter.face && FT_Get_Advance(letter.face, letter.index, FT_LOAD_NO_SCALE, &advance) == 0)
        letter.advance = float(advance) / float(letter.face->units_per_EM);
    return letter;
}
float Font::Advance(char32_t i_Character) const {
    return Find(i_Character).advance;
}
float Font::Between(char32_t i_Left, char32_t i_Right) const {
    if (i_Left >= 128 || i_Right >= 128) return Kern(i_Left, i_Right);
    // 10 stands for "not asked yet"; kerning is a small part of the letter size and stays far
    // below 9. The pair A and V, 65 and 86, is at 65 * 128 + 86 = 8406.
    if (m_Faces->latin.empty()) m_Faces->latin.assign(128 * 128, 10);
    float& known = m_Faces->latin[i_Left * 128 + i_Right];
    if (known > 9) known = Kern(i_Left, i_Right);
    return known;
}
float Font::Kern(char32_t i_Left, char32_t i_Right) const {
    const Letter &left = Find(i_Left), &right = Find(i_Right);
    // The kerning table belongs to the first face, and its indices mean nothing in another, so
    // mixed pairs and fallback letters get 0.
    if (!left.face || left.face != right.face || left.face != m_Faces->faces[0]) return 0;
    return float(m_Faces->kerning->Between(left.index, right.index)) / float(left.face->units_per_EM);
}

Font::Page& Font::GetPage(int i_PixelSize, int i_Outline, int i_Shift) {
    // Size takes the low 24 bits, outline the next 24 and shift the top 16. Negative or larger
    // values would run into each other and mix up pages.
    Page& page = m_Faces->pages[uint64_t(i_PixelSize) | uint64_t(i_Outline) << 24 | uint64_t(i_Shift) << 48];
    page.m_Font = this;
    page.m_PixelSize = i_PixelSize;
    page.m_Outline = i_Outline;
    page.m_Shift = i_Shift;
    return page;
}
const Glyph& Font::Page::Get(char32_t i_Character) {
    // A new generation makes the stored places in the atlas void, so both tables are replaced. The
    // initial -1 makes them on first use. References given out earlier end here.
    if (std::exchange(m_Generation, Atlas::generation()) != Atlas::generation()) {
        m_Common = std::make_unique<Glyph[]>(c_Common);
        m_Others = std::make_shared<Others>();
    }
    Glyph& glyph = i_Character < c_Common ? m_Common[i_Character] : m_Others->glyphs[i_Character];
    // Set before drawing, so a glyph that fails or has no pixels is not tried again in this
    // generation.
    if (!std::exchange(glyph.bKnown, true)) m_Font->Draw(i_Character, *this, glyph);
    return glyph;
}

void Font::Draw(char32_t i_Character, const Page& i_Page, Glyph& o_Glyph) const {
    const Letter& letter = Find(i_Character);
    FT_Face face = letter.face;
    if (!face) return;
    // Faces are shared by fonts and pages, so the size left by the last drawing cannot be relied
    // on.
    FT_Set_Pixel_Sizes(face, 0, FT_UInt(i_Page.m_PixelSize));
    // Bitmaps inside the font are refused because the stroker needs an outline.
    if (FT_Load_Glyph(face, letter.index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return;
    FT_Glyph image = nullptr;
    if (FT_Get_Glyph(face->glyph, &image) != 0) return;
    if (i_Page.m_Outline) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(Library(), &stroker);
        // The radius is in 64ths of a pixel, so each quarter pixel is 16: an outline of 4 gives
        // 64, one whole pixel.
        FT_Stroker_Set(stroker, i_Page.m_Outline * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border, so the result is the letter grown by the radius. The last
        // argument frees the image it replaces.
        FT_Glyph_StrokeBorder(&image, stroker, 0, 1);
        FT_Stroker_Done(stroker);
    }
    // Also in 64ths: a shift of 3 out of 4 gives 48, three quarters of a pixel to the right.
    FT_Vector shift{i_Page.m_Shift * 64 / c_Shifts, 0};
    if (FT_Glyph_To_Bitmap(&image, FT_RENDER_MODE_NORMAL, &shift, 1) == 0) {
        auto* drawn = reinterpret_cast<FT_BitmapGlyph>(image);
        int width = int(drawn->bitmap.width), height = int(drawn->bitmap.rows);
        std::vector<uint8_t> pixels(size_t(width) * size_t(height));
        for (int y = 0; y < height; ++y) // the atlas counts rows from below
            for (int x = 0; x < width; ++x)
                pixels[size_t(height - 1 - y) * size_t(width) + size_t(x)] =
                    drawn->bitmap.buffer[y * drawn->bitmap.pitch + x];
        if (width > 0 && height > 0) {
            // A region without width leaves bDrawn false, while bKnown stays true.
            AtlasRegion region = Atlas::Add(width, height, pixels.data());
            o_Glyph = {float(drawn->left), float(drawn->top), float(width), float(height), region.uv(), true,
                       region.width > 0};
        }
    }
    // Frees the outline or the bitmap that took its place, so it must run whether or not the
    // rendering worked.
    FT_Done_Glyph(image);
}

} // namespace engine
