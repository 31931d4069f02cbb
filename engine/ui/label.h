// Text on the screen. Codes inside it: "[RRGGBB]" and "[RRGGBBAA]" colour what follows until "[-]"; "[c]...[/c]" keeps a
// part free of the label's own tint. Other brackets stay as they are.
#pragma once

#include "engine/ui/visual.h"

#include <string>

namespace engine {

enum class Overflow : int32_t { Shrink, Cut, Grow, GrowDown };
ENUM_NAMES(Overflow, {Overflow::Shrink, "Shrink"}, {Overflow::Cut, "Cut"}, {Overflow::Grow, "Grow"}, {Overflow::GrowDown, "GrowDown"})
enum class TextAlign : int32_t { Automatic, Left, Center, Right }; // Automatic: from the pivot
ENUM_NAMES(TextAlign, {TextAlign::Automatic, "Automatic"}, {TextAlign::Left, "Left"}, {TextAlign::Center, "Center"}, {TextAlign::Right, "Right"})
enum class TextEffect : int32_t { None, Shadow, Outline };
ENUM_NAMES(TextEffect, {TextEffect::None, "None"}, {TextEffect::Shadow, "Shadow"}, {TextEffect::Outline, "Outline"})

class TextLabel : public Visual {
public:
    const std::string& text() const { return m_Text; }
    void SetText(std::string i_Text);
    int fontSize() const { return m_FontSize; }
    void SetFontSize(int i_Size) { Change(m_FontSize, i_Size); }
    void SetFont(std::string i_Font) { Change(m_Font, std::move(i_Font)); }
    void SetOverflow(Overflow i_Overflow) { Change(m_Overflow, i_Overflow); }
    void SetAlign(TextAlign i_Align) { Change(m_Align, i_Align); }
    void SetEffect(TextEffect i_Effect, const Color& i_Color) { Change(m_Effect, i_Effect), Change(m_EffectColor, i_Color); }
    void SetUseCodes(bool i_bUse) { Change(m_bCodes, i_bUse); } // off for what players wrote
    int maxLines = 0, maxWidth = 0, maxHeight = 0; // 0: no limit
    Vector2 printedSize() const; // of the text as it is laid out, in units

    Texture* mainTexture() const override;
    void Fill(Geometry& o_Geometry) override;
    void Visit(Fields& v) override;

protected:
    void OnResized() override;
    void OnEnabled() override;

private:
    template <class T>
    void Change(T& io_Field, T i_Value) {
        if (io_Field == i_Value) return;
        io_Field = std::move(i_Value);
        m_bLayout = true;
        MarkChanged();
        Layout();
    }
    struct Letter {
        char32_t character;
        float x;
        Color color;
        bool bPlain; // ignores the tint
    };
    struct Line {
        std::vector<Letter> letters;
        float width = 0;
    };
    void Layout() const;
    void Break(int i_PixelSize, float i_Width, std::vector<Line>& o_Lines) const;
    float scale() const;

    std::string m_Text, m_Font = "text";
    int32_t m_FontSize = 28, m_Spacing = 0, m_LineSpacing = 0;
    Overflow m_Overflow = Overflow::Shrink;
    TextAlign m_Align = TextAlign::Automatic;
    TextEffect m_Effect = TextEffect::None;
    Color m_EffectColor{0, 0, 0, 0.6f}, m_GradientTop, m_GradientBottom;
    Vector2 m_EffectDistance{1, 1};
    bool m_bCodes = true, m_bGradient = false;
    mutable bool m_bLayout = true, m_bInLayout = false;
    mutable std::vector<Line> m_Lines;
    mutable int m_Pixels = 0; // size in which the letters are drawn
    mutable float m_LaidOutScale = 0;
    mutable int m_Generation = -1;
};

} // namespace engine
