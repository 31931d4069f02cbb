// Text on the screen. Codes inside it: "[RRGGBB]" and "[RRGGBBAA]" colour what follows until "[-]"; "[c]...[/c]" keeps a
// part free of the label's own tint. Other brackets stay as they are.
#pragma once

#include "engine/ui/text_links.h"
#include "engine/ui/visual.h"

#include <string>

namespace engine {

enum class Overflow : int32_t { Shrink, Cut, Grow, GrowDown };
ENUM_NAMES(Overflow)
enum class TextAlign : int32_t { Automatic, Left, Center, Right }; // Automatic: from the pivot
ENUM_NAMES(TextAlign)
enum class TextEffect : int32_t { None, Shadow, Outline };
ENUM_NAMES(TextEffect)

class TextLabel : public Visual {
public:
    const std::string& text() const { return m_Text; }
    void SetText(std::string i_Text);
    int fontSize() const { return m_FontSize; }
    void SetFontSize(int i_Size) { Change(m_FontSize, i_Size); }
    void SetOverflow(Overflow i_Overflow) { Change(m_Overflow, i_Overflow); }
    void SetEffect(TextEffect i_Effect, const Color& i_Color) {
        Change(m_Effect, i_Effect);
        Change(m_EffectColor, i_Color);
    }
    void SetApplyGradient(bool i_bApply) { Recolor(m_bGradient, i_bApply); } // over the height of the letters
    void SetGradientTop(const Color& i_Color) { Recolor(m_GradientTop, i_Color); }
    void SetGradientBottom(const Color& i_Color) { Recolor(m_GradientBottom, i_Color); }
    void SetUseCodes(bool i_bUse) { Change(m_bCodes, i_bUse); } // off for what players wrote
    void ShowLinks(const Color& i_Color); // web addresses in the text are underlined, and have this colour
    const TextLink* LinkAt(const Vector3& i_World) const; // none: no link is shown there
    int maxLines() const { return m_MaxLines; }           // these three: 0 is no limit
    int maxWidth() const { return m_MaxWidth; }           // of one that grows
    int maxHeight() const { return m_MaxHeight; }
    void SetMaxLines(int i_Lines) { Change(m_MaxLines, i_Lines); }
    void SetMaxWidth(int i_Width) { Change(m_MaxWidth, i_Width); }
    void SetMaxHeight(int i_Height) { Change(m_MaxHeight, i_Height); }
    Vector2 printedSize() const;          // of the text as it is laid out, in units
    float shrunk() const;                 // what is left of the letters' size where the text was too long: 1 is all
    float fitting() const;                // the same as its own text alone would have it
    void SetAtMost(float i_Part);         // of the size, for the sake of others: see EvenLabels
    static inline uint32_t s_Changes = 0; // of all texts and their rooms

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
        Relayout();
    }
    template <class T>
    void Recolor(T& io_Field, const T& i_Value) {
        if (io_Field == i_Value) return;
        io_Field = i_Value;
        MarkChanged();
    }
    struct Letter {
        char32_t character;
        float x = 0; // in its line; like all widths here a part of the letters' size
        Color32 color;
        bool bPlain; // ignores the tint
        int link;    // its number, or -1
    };
    struct Line {
        size_t first, end;
        float width;
        bool bEnded = false; // by the text itself
    };
    struct Typesetting;
    void Relayout();
    void Layout() const;
    bool Break(int i_Pixels, float i_Width, float i_Height) const; // false when it does not fit
    void EndWithDots(float i_Room) const;
    struct Place { // in screen pixels, as all of it is drawn
        float left, top, width, aside;
        float Start(const Line& i_Line, float i_Size) const { return left + (width - i_Line.width * i_Size) * aside; }
    };
    Place FindPlace() const;
    void Underline(Geometry& o_Geometry, const Place& i_Place) const;
    float lineHeight(int i_Pixels) const;

    std::string m_Text, m_Font = "text";
    int32_t m_FontSize = 28, m_Spacing = 0, m_LineSpacing = 0, m_MaxLines = 0, m_MaxWidth = 0, m_MaxHeight = 0;
    Overflow m_Overflow = Overflow::Shrink;
    TextAlign m_Align = TextAlign::Automatic;
    TextEffect m_Effect = TextEffect::None;
    Color m_EffectColor{0, 0, 0, 0.6f}, m_GradientTop, m_GradientBottom;
    Vector2 m_EffectDistance{1, 1};
    bool m_bCodes = true, m_bGradient = false, m_bLinks = false;
    Color32 m_LinkColor;
    mutable std::vector<TextLink> m_Links;
    mutable bool m_bLayout = true, m_bInLayout = false;
    mutable std::vector<Letter> m_Letters;
    mutable std::vector<Line> m_Lines;
    mutable int m_Pixels = 0; // size in which the letters are drawn
    mutable int m_FittingPixels = 0;
    float m_AtMost = 1;
    mutable float m_Scale = 0; // screen pixels a unit when it was laid out
};

// Labels of one name below this object, such as those of a row of tabs, are all as large as the one with the longest text.
class EvenLabels : public Component {
public:
    std::string label = "Label";
    void Visit(Fields& v) override;

protected:
    void OnLateUpdate() override;

private:
    uint32_t m_Seen = 0;
};

} // namespace engine
