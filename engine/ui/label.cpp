#include "engine/ui/label.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/ui/font.h"
#include "engine/ui/stage.h"

#include <algorithm>

namespace engine {

void TextLabel::Visit(Fields& v) {
    Visual::Visit(v);
    v("text", m_Text), v("font", m_Font), v("size", m_FontSize), v("spacing", m_Spacing), v("lineSpacing", m_LineSpacing);
    v("overflow", m_Overflow), v("align", m_Align), v("effect", m_Effect), v("effectColor", m_EffectColor), v("effectDistance", m_EffectDistance);
    v("codes", m_bCodes), v("gradient", m_bGradient), v("gradientTop", m_GradientTop), v("gradientBottom", m_GradientBottom);
    v("maxLines", maxLines), v("maxWidth", maxWidth), v("maxHeight", maxHeight);
}

void TextLabel::SetText(std::string i_Text) { Change(m_Text, std::move(i_Text)); }
Texture* TextLabel::mainTexture() const { return &Atlas::texture(); }
float TextLabel::scale() const { return Stage::Current() ? Stage::Current()->pixelScale() : 1; }
void TextLabel::OnResized() {
    if (!m_bInLayout) m_bLayout = true;
}
void TextLabel::OnEnabled() {
    m_bLayout = true;
    Layout();
    Visual::OnEnabled();
}

namespace {
bool ReadCode(std::string_view& io_Text, std::vector<Color>& io_Colors, int& io_Plain) {
    auto take = [&](std::string_view code) {
        if (!io_Text.starts_with(code)) return false;
        io_Text.remove_prefix(code.size());
        return true;
    };
    if (take("[-]")) {
        if (io_Colors.size() > 1) io_Colors.pop_back();
        return true;
    }
    if (take("[c]")) return ++io_Plain, true;
    if (take("[/c]")) return io_Plain = std::max(0, io_Plain - 1), true;
    size_t end = io_Text.find(']');
    if (end != 7 && end != 9) return false;
    Color color;
    std::string hex = "#" + std::string(io_Text.substr(1, end - 1));
    if (hex.find_first_not_of("#0123456789abcdefABCDEF") != hex.npos || !FromText(hex, color)) return false;
    io_Colors.push_back(color);
    io_Text.remove_prefix(end + 1);
    return true;
}
// Between these, a line may break without a blank.
bool IsIdeograph(char32_t c) { return (c >= 0x2e80 && c < 0xa4d0) || (c >= 0xac00 && c < 0xd7b0) || (c >= 0xff00 && c < 0xffef); }
} // namespace

void TextLabel::Break(int i_PixelSize, float i_Width, std::vector<Line>& o_Lines) const {
    Font& font = Font::Get(m_Font);
    o_Lines.assign(1, {});
    std::vector<Color> colors{Color()};
    int plain = 0;
    float pen = 0, spacing = float(m_Spacing) * scale();
    size_t breakAt = 0; // the first letter after the last place where the line may end
    for (std::string_view rest = m_Text; !rest.empty();) {
        if (m_bCodes && rest[0] == '[' && ReadCode(rest, colors, plain)) continue;
        char32_t c = NextCharacter(rest);
        if (c == '\r') continue;
        if (c == '\n') {
            o_Lines.back().width = pen;
            o_Lines.push_back({});
            pen = 0, breakAt = 0;
            continue;
        }
        Line& line = o_Lines.back();
        float advance = font.GetGlyph(c, i_PixelSize).advance + spacing;
        if (i_Width > 0 && pen + advance > i_Width + 0.5f && c != ' ' && !line.letters.empty()) {
            size_t from = breakAt > 0 ? breakAt : line.letters.size(); // a word longer than the line is cut
            Line next;
            next.letters.assign(line.letters.begin() + ptrdiff_t(from), line.letters.end());
            line.letters.resize(from);
            while (!line.letters.empty() && line.letters.back().character == ' ') line.letters.pop_back();
            line.width = line.letters.empty() ? 0 : line.letters.back().x + font.GetGlyph(line.letters.back().character, i_PixelSize).advance;
            float shift = next.letters.empty() ? pen : next.letters[0].x;
            for (Letter& letter : next.letters) letter.x -= shift;
            pen -= shift;
            o_Lines.push_back(std::move(next));
            breakAt = 0;
        }
        Line& now = o_Lines.back();
        now.letters.push_back({c, pen, colors.back(), plain > 0});
        pen += advance;
        if (c == ' ' || c == '-' || IsIdeograph(c)) breakAt = now.letters.size();
        now.width = pen;
    }
}

void TextLabel::Layout() const {
    float s = scale();
    if (!m_bLayout && s == m_LaidOutScale && m_Generation == Atlas::generation()) return;
    m_bLayout = false;
    m_LaidOutScale = s;
    m_Generation = Atlas::generation();
    Font& font = Font::Get(m_Font);
    bool bGrows = m_Overflow == Overflow::Grow;
    float room = bGrows ? float(maxWidth) * s : float(width()) * s, high = float(height()) * s;
    for (int size = std::max(6, int(std::lround(float(m_FontSize) * s)));; --size) {
        m_Pixels = size;
        Break(size, room, m_Lines);
        if (m_Overflow != Overflow::Shrink || size <= 8) break;
        float widest = 0, line = font.lineHeight(size) + float(m_LineSpacing) * s;
        for (const Line& l : m_Lines) widest = std::max(widest, l.width);
        bool bLines = maxLines > 0 && int(m_Lines.size()) > maxLines;
        // A word that had to be cut says that the letters are too large.
        if (!bLines && widest <= room + 0.5f && (line * float(m_Lines.size()) <= high + line * 0.25f)) break;
    }
    if (maxLines > 0 && int(m_Lines.size()) > maxLines) m_Lines.resize(size_t(maxLines));
    if (m_Overflow == Overflow::Grow || m_Overflow == Overflow::GrowDown) {
        m_bInLayout = true;
        auto* self = const_cast<TextLabel*>(this);
        Vector2 printed = printedSize();
        int w = bGrows ? int(std::ceil(printed.x)) : width(), h = int(std::ceil(printed.y));
        if (maxHeight > 0) h = std::min(h, maxHeight);
        self->SetSize(std::max(w, 2), std::max(h, 2));
        m_bInLayout = false;
    }
}

Vector2 TextLabel::printedSize() const {
    Layout();
    float widest = 0, s = m_LaidOutScale;
    for (const Line& line : m_Lines) widest = std::max(widest, line.width);
    float line = Font::Get(m_Font).lineHeight(m_Pixels) + float(m_LineSpacing) * s;
    return Vector2(widest, line * float(m_Lines.size())) / s;
}

void TextLabel::Fill(Geometry& g) {
    Layout();
    float s = m_LaidOutScale;
    Font& font = Font::Get(m_Font);
    float line = font.lineHeight(m_Pixels) + float(m_LineSpacing) * s, total = line * float(m_Lines.size());
    auto corners = localCorners();
    Vector2 offset = PivotOffset(pivot());
    float w = float(width()) * s, h = float(height()) * s, left = corners[0].x * s, bottom = corners[0].y * s;
    TextAlign align = m_Align;
    if (align == TextAlign::Automatic) align = offset.x == 0 ? TextAlign::Left : offset.x == 1 ? TextAlign::Right : TextAlign::Center;
    float top = std::round(bottom + total + (h - total) * offset.y);
    auto print = [&](Vector2 i_Shift, int i_Outline, const Color* i_Color) {
        float y = top - std::round(font.ascender(m_Pixels));
        for (const Line& l : m_Lines) {
            float x = std::round(left + (align == TextAlign::Left ? 0 : align == TextAlign::Right ? w - l.width : (w - l.width) / 2));
            for (const Letter& letter : l.letters) {
                const Glyph glyph = font.GetGlyph(letter.character, m_Pixels, i_Outline);
                if (!glyph.bDrawn) continue;
                float x0 = x + std::round(letter.x) + glyph.left + i_Shift.x, y1 = y + glyph.top + i_Shift.y;
                float x1 = x0 + float(glyph.region.width), y0 = y1 - float(glyph.region.height);
                Vector4 uv = glyph.region.uv();
                Color shade = i_Color ? i_Color->WithAlpha(i_Color->a * color().a) : letter.bPlain ? letter.color.WithAlpha(letter.color.a * color().a) : letter.color * color();
                g.Quad(x0 / s, y0 / s, x1 / s, y1 / s, uv.x, uv.y, uv.z, uv.w, shade);
                if (!i_Color && m_bGradient) {
                    Color* last = &g.cols[g.cols.size() - 4];
                    last[0] = last[0] * m_GradientBottom, last[3] = last[3] * m_GradientBottom;
                    last[1] = last[1] * m_GradientTop, last[2] = last[2] * m_GradientTop;
                }
            }
            y -= line;
        }
    };
    if (m_Effect == TextEffect::Shadow) print({std::round(m_EffectDistance.x * s), -std::round(m_EffectDistance.y * s)}, 0, &m_EffectColor);
    if (m_Effect == TextEffect::Outline) print({}, std::max(1, int(std::lround(m_EffectDistance.x * s * 4))), &m_EffectColor);
    print({}, 0, nullptr);
    if (m_Generation != Atlas::generation()) MarkChanged(); // the atlas began anew in between
}

} // namespace engine

template struct engine::Class<engine::TextLabel>;
