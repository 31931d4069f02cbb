/*
 * Sets a label's text into lines, finds a size at which it fits, and writes its letters as quads.
 * Changes only mark the layout as stale; Layout runs when a size, a link or the geometry is asked
 * for, or at once for labels that grow. It calls Break for each size it tries, and Break feeds a
 * Typesetting, which fills m_Letters and m_Lines. Places in these are parts of the letters' size,
 * and are multiplied by m_Pixels for the screen and divided by m_Scale for the widget. EvenLabels
 * gives labels of one name the smallest size among them, and s_Changes tells it when to look
 * again.
 */
#include "engine/ui/label.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "engine/text/right_to_left.h"
#include "engine/text/text.h"
#include "engine/ui/atlas.h"
#include "engine/ui/font.h"
#include "engine/ui/stage.h"

#include <algorithm>
#include <span>

namespace engine {

void TextLabel::Visit(Fields& v) {
    Visual::Visit(v);
    v("text", m_Text);
    v("font", m_Font);
    v("size", m_FontSize);
    v("spacing", m_Spacing);
    v("lineSpacing", m_LineSpacing);
    v("overflow", m_Overflow);
    v("align", m_Align);
    v("effect", m_Effect);
    v("effectColor", m_EffectColor);
    v("effectDistance", m_EffectDistance);
    v("codes", m_bCodes);
    v("gradient", m_bGradient);
    v("gradientTop", m_GradientTop);
    v("gradientBottom", m_GradientBottom);
    v("maxLines", m_MaxLines);
    v("maxWidth", m_MaxWidth);
    v("maxHeight", m_MaxHeight);
}

void TextLabel::SetText(std::string i_Text) {
    Change(m_Text, std::move(i_Text));
}
Texture* TextLabel::mainTexture() const {
    return &Atlas::texture();
}
void TextLabel::Relayout() {
    // EvenLabels compares this count with the one it saw last, so each change that can alter a
    // fitting size has to raise it.
    ++s_Changes;
    m_bLayout = true;
    MarkChanged();
    if (m_Overflow == Overflow::Grow || m_Overflow == Overflow::GrowDown) Layout(); // its size is read right after
}
void TextLabel::OnResized() {
    // Layout itself resizes a growing label. Without this test that would mark the layout as stale
    // again as soon as it is done.
    if (m_bInLayout) return;
    ++s_Changes;
    m_bLayout = true;
}
void TextLabel::OnEnabled() {
    Relayout();
    Visual::OnEnabled();
}

namespace {
// Takes one code from the front of the text and applies it. When it answers false the text is
// untouched, and the caller prints the bracket as a letter.
bool ReadCode(std::string_view& io_Text, std::vector<Color32>& io_Colors, int& io_Plain) {
    auto take = [&](std::string_view code) {
        if (!io_Text.starts_with(code)) return false;
        io_Text.remove_prefix(code.size());
        return true;
    };
    if (take("[-]")) {
        // The lowest color stays, so a surplus [-] does no harm and back() can always be read.
        if (io_Colors.size() > 1) io_Colors.pop_back();
        return true;
    }
    if (take("[c]")) {
        // A count and not a flag, so that [c] may be nested; the color holds until as many [/c]
        // have come.
        ++io_Plain;
        return true;
    }
    if (take("[/c]")) {
        io_Plain = std::max(0, io_Plain - 1);
        return true;
    }
    size_t end = io_Text.find(']');
    // Six digits put the bracket at 7, as in "[ff8000]", and eight put it at 9. A bracket that is
    // not found fails here as well.
    if (end != 7 && end != 9) return false;
    Color color;
    std::string hex = "#" + std::string(io_Text.substr(1, end - 1));
    if (hex.find_first_not_of("#0123456789abcdefABCDEF") != hex.npos || !FromText(hex, color)) return false;
    io_Colors.push_back(color);
    io_Text.remove_prefix(end + 1);
    return true;
}
bool IsIdeograph(char32_t c) {
    return (c >= 0x2e80 && c < 0xa4d0) || (c >= 0xff00 && c < 0xffef);
}
// Around ideographs a line may break without a blank. None begins with what closes or lengthens the sign before it, none ends
// with an open bracket, and a number keeps its unit: "17時間".
bool MayBreak(char32_t i_Before, char32_t i_After) {
    constexpr std::u32string_view c_NeverFirst =
                                      U" 、。，．・：；？！）」』】〉》ーぁぃぅぇぉっゃゅょァィゥェォッャュョ",
                                  c_NeverLast = U"（「『【〈《";
    if (c_NeverFirst.find(i_After) != c_NeverFirst.npos || c_NeverLast.find(i_Before) != c_NeverLast.npos) return false;
    // This comes before the test for ideographs, which would otherwise allow the break between a
    // number and its unit.
    if (i_Before >= '0' && i_Before <= '9') return false;
    return i_Before == ' ' || i_Before == '-' || IsIdeograph(i_Before) || IsIdeograph(i_After);
}
// Japanese has no blanks, yet its readers like a line to end with a particle and not within a word. Words mostly begin with
// another kind of letter than particles have; the polite prefixes お and ご belong to what follows.
bool EndsPhrase(char32_t i_Before, char32_t i_After) {
    auto isHiragana = [](char32_t c) { return c >= U'ぁ' && c <= U'ゖ'; };
    return i_Before == U'、' ||
           (isHiragana(i_Before) && !isHiragana(i_After) && i_Before != U'お' && i_Before != U'ご');
}

void EndLine(auto& io_Line, const auto& i_Letters, size_t i_At, Font& i_Font) { // blanks at its end take no room
    // The blanks remain in the letters and only fall outside of the line. The width reaches to the
    // far side of the last letter that counts.
    size_t last = i_At;
    while (last > io_Line.first && i_Letters[last - 1].character == ' ') --last;
    io_Line.end = last;
    io_Line.width = last > io_Line.first ? i_Letters[last - 1].x + i_Font.Advance(i_Letters[last - 1].character) : 0;
}
// One or two signs alone below a long line look lost: some of the line above come down to them.
void KeepCompany(auto& io_Lines, auto& io_Letters, float i_Spacing, Font& i_Font) {
    // Up to 3 letters in the last line count as lost, and then at least 5 shall stand there. With
    // 23 letters in two lines, the second beginning at 21, the search starts at 18 and may go back
    // to 13 for the end of a phrase; failing that it returns to 18 and takes the nearest allowed
    // break before it.
    constexpr size_t c_Lost = 3, c_Company = 5; // with the full stop
    const size_t first = io_Lines.back().first, count = io_Letters.size();
    // If the line above was ended by a newline, the short one is a paragraph of its own and
    // borrows nothing.
    if (io_Lines.size() < 2 || io_Lines[io_Lines.size() - 2].bEnded) return;
    if (count == first || count - first > c_Lost || !IsIdeograph(io_Letters.back().character)) return;
    const size_t above = io_Lines[io_Lines.size() - 2].first;
    // The line above must keep about as many letters as it gives away.
    if (count < above + 2 * c_Company) return;
    size_t next = count - c_Company;
    auto isBetween = [&](auto i_IsGood) {
        return i_IsGood(io_Letters[next - 1].character, io_Letters[next].character);
    };
    const size_t most = std::max(above + 1, count - 2 * c_Company); // that may come down for a whole phrase
    while (next > most && !isBetween(EndsPhrase)) --next;
    if (!isBetween(EndsPhrase)) next = count - c_Company;
    while (next > above && !isBetween(MayBreak)) --next;
    // No allowed break in the whole line above: both lines stay as they are.
    if (next == above) return;
    const float shift = io_Letters[next].x,
                width = io_Letters[first - 1].x + i_Font.Advance(io_Letters[first - 1].character);
    // Letters that come down start again at 0, and those of the old last line follow them. If the
    // first to come down stood at 13 and the line above was 21 wide, the old last line now begins
    // at 8 plus the spacing.
    for (size_t i = next; i < count; ++i) io_Letters[i].x += (i < first ? 0 : width + i_Spacing) - shift;
    // The short line goes first, so that back() is the line above while its end is moved. The new
    // last line gets its own end in EndParagraph.
    io_Lines.pop_back();
    EndLine(io_Lines.back(), io_Letters, next, i_Font);
    io_Lines.push_back({next, 0, 0});
}
} // namespace

float TextLabel::lineHeight(int i_Pixels) const {
    // The font's line height grows with the letters, while the extra spacing keeps its size when
    // the text is shrunk to fit.
    return Font::Get(m_Font).lineHeight() * float(i_Pixels) + float(m_LineSpacing) * m_Scale;
}

// The letters of a label while they are put one after the other. All lengths are parts of the letters' size.
struct TextLabel::Typesetting {
    std::vector<Letter>& letters;
    std::vector<Line>& lines;
    Font& font;
    float room, spacing;
    float pen = 0;       // where the next letter goes
    size_t breakAt = 0;  // the letter before which the line may end
    size_t phraseAt = 0; // and before which it ends best
    bool bWordsFit = true;
    bool bRightToLeft = false;
    std::vector<Letter> joining; // of a paragraph whose letters take their forms from each other

    size_t lineStart() const { return lines.back().first; }

    void Add(const Letter& i_Letter) {
        // The form of such a letter depends on its neighbours, and so does its width. They wait
        // until the paragraph is complete and are measured only then.
        if (bRightToLeft)
            joining.push_back(i_Letter);
        else
            Put(i_Letter);
    }
    void PutJoined() {
        std::u32string text;
        for (const Letter& letter : joining) text += letter.character;
        RightToLeft::Join(text);
        for (size_t i = 0; i < joining.size(); ++i) {
            joining[i].character = text[i];
            // Letters are matched by index, so joining must keep the length of the text. An entry
            // of 0 has been merged into another letter and is dropped.
            if (text[i]) Put(joining[i]);
        }
        joining.clear();
    }
    void Put(Letter i_Letter) {
        const char32_t c = i_Letter.character;
        // The first letter of a line has no neighbour to its left, so it gets neither kerning nor
        // spacing.
        if (letters.size() > lineStart()) GoOnAfter(letters.back().character, c);
        const float advance = font.Advance(c);
        // A blank may stand out past the room, since EndLine takes it off again. A line with no
        // letter yet takes even one that is too wide, or no line would ever be filled.
        const bool bFull = pen + advance > room && c != ' ';
        if (bFull && letters.size() > lineStart()) BeginNextLine();
        i_Letter.x = pen;
        letters.push_back(i_Letter);
        pen += advance;
    }
    void GoOnAfter(char32_t i_Before, char32_t i_Next) {
        pen += font.Between(i_Before, i_Next) + spacing;
        if (!MayBreak(i_Before, i_Next)) return;
        breakAt = letters.size();
        // The end of a phrase counts only near the end of the line, or lines would become too
        // short. In a room of 20 that is beyond 14, in a room of 8 beyond 3.6.
        const bool bNearEnd = pen > std::max(room * 0.45f, room - 6);
        if (bNearEnd && EndsPhrase(i_Before, i_Next)) phraseAt = breakAt;
    }
    // What stands behind the best place for a break comes along.
    void BeginNextLine() {
        size_t next = letters.size();
        // Both places may still point into an earlier line; they count only if they lie behind the
        // start of this one.
        if (breakAt > lineStart())
            next = breakAt;
        else
            bWordsFit = false; // a word that has to be cut says that the letters are too large
        // The end of a phrase is preferred to a later plain break, even though more letters move
        // down then.
        if (phraseAt > lineStart()) next = phraseAt;
        EndLine(lines.back(), letters, next, font);
        // What comes along keeps its distances and only moves to the left. If it began at 12 and
        // the pen stood at 15, the pen goes to 3; if nothing comes along, the pen goes to 0.
        const float shift = next < letters.size() ? letters[next].x : pen;
        for (size_t i = next; i < letters.size(); ++i) letters[i].x -= shift;
        pen -= shift;
        lines.push_back({next, 0, 0});
    }
    void EndParagraph() {
        // The order matters: waiting letters must be placed before the last line can be judged,
        // and KeepCompany may replace that line, so its end is set last.
        if (!joining.empty()) PutJoined();
        KeepCompany(lines, letters, spacing, font);
        EndLine(lines.back(), letters, letters.size(), font);
    }
    void BeginParagraph() {
        // The mark tells a newline from a break for want of room. KeepCompany, EndWithDots and
        // Turn all depend on the difference.
        lines.back().bEnded = true;
        lines.push_back({letters.size(), 0, 0});
        pen = 0;
    }

    // Letters are put in the order in which they are read. Once it is certain who stands in which line, they change places.
    static void Turn(std::vector<Letter>& io_Letters, std::vector<Line>& io_Lines, Font& i_Font) {
        for (size_t i = 0; i < io_Lines.size();) { // paragraph by paragraph
            const size_t begin = io_Lines[i].first;
            size_t last = i;
            while (last + 1 < io_Lines.size() && !io_Lines[last].bEnded) ++last;
            // Directions are found for the paragraph as a whole, because a line alone may lack the
            // letters that decide. Blanks cut off at the ends of inner lines stay in the text, so
            // that an index into the depths matches the letters.
            std::u32string paragraph;
            for (size_t at = begin; at < io_Lines[last].end; ++at) paragraph += io_Letters[at].character;
            const std::vector<int8_t> depths = RightToLeft::FindDepths(paragraph);
            for (; i <= last; ++i)
                TurnLine(io_Letters, io_Lines[i], std::span(depths).subspan(io_Lines[i].first - begin), i_Font);
        }
    }
    static void TurnLine(std::vector<Letter>& io_Letters, Line& io_Line, std::span<const int8_t> i_Depths,
                         Font& i_Font) {
        const auto begin = io_Letters.begin() + ptrdiff_t(io_Line.first);
        // A copy, since the letters are written back into the same places in another order.
        const std::vector<Letter> read(begin, io_Letters.begin() + ptrdiff_t(io_Line.end));
        float pen = 0;
        char32_t before = 0;
        auto at = begin;
        // The depths are cut to the line's visible letters, without the blanks at its end.
        // Neighbours are new after the turn, so kerning and places are measured again.
        for (const size_t next : RightToLeft::SeenOrder(i_Depths.first(read.size()))) {
            *at = read[next];
            if (before) pen += i_Font.Between(before, at->character);
            at->x = pen;
            before = at->character;
            pen += i_Font.Advance(before);
            ++at;
        }
        io_Line.width = pen;
    }
};

// Sets the whole text at one size and tells whether it fits. The letters and lines remain in the
// label even when the answer is no, so whoever tries several sizes must call this last with the
// one he keeps.
bool TextLabel::Break(int i_Pixels, float i_Width, float i_Height) const {
    m_Letters.clear();
    m_Lines.assign(1, {0, 0, 0});
    const float size = float(i_Pixels);
    // No width means no limit. The small addition keeps rounding from breaking a line whose text
    // is exactly as wide as its room.
    const float room = i_Width > 0 ? i_Width / size + 0.01f : 1e9f;
    Typesetting text{m_Letters, m_Lines, Font::Get(m_Font), room, float(m_Spacing) * m_Scale / size};
    text.bRightToLeft = RightToLeft::IsIn(m_Text);
    static std::vector<Color32> s_Colors;
    s_Colors.assign(1, Color32());
    int plain = 0;
    size_t link = 0;
    for (std::string_view rest = m_Text; !rest.empty();) {
        // Links are ranges of bytes in m_Text, so the place is counted from what is left of it.
        // They must be in order, since the index only moves forward.
        const size_t at = m_Text.size() - rest.size();
        while (link < m_Links.size() && at >= m_Links[link].end) ++link;
        const bool bInLink = link < m_Links.size() && at >= m_Links[link].first;
        // A link without an address marks text that is not shown at all; it is skipped in one
        // step.
        if (bInLink && m_Links[link].address.empty()) {
            rest.remove_prefix(m_Links[link].end - at);
            continue;
        }
        if (m_bCodes && rest[0] == '[' && ReadCode(rest, s_Colors, plain)) continue;
        const char32_t c = NextCharacter(rest);
        if (c == '\r') continue;
        if (c == '\n') {
            text.EndParagraph();
            text.BeginParagraph();
        } else if (bInLink) {
            // Links count as plain, so the label's tint lends them only its alpha and they keep
            // the link color.
            text.Add({.character = c, .color = m_LinkColor, .bPlain = true, .link = int(link)});
        } else {
            text.Add({.character = c, .color = s_Colors.back(), .bPlain = plain > 0, .link = -1});
        }
    }
    text.EndParagraph();
    const float line = lineHeight(i_Pixels);
    // With lines of 20, a height of 56 takes three of them, since 60 is not above 61.
    const float most = i_Height + line * 0.25f; // the lowest part holds only tails
    const bool bHighEnough = i_Height <= 0 || line * float(m_Lines.size()) <= most;
    const bool bFewLines = m_MaxLines <= 0 || int(m_Lines.size()) <= m_MaxLines;
    const bool bMayCutWords = m_Overflow == Overflow::GrowDown; // else one long address would make all of it tiny
    return (text.bWordsFit || bMayCutWords) && bHighEnough && bFewLines;
}

// The last line that is seen takes as many letters as it can, and tells that there are more.
void TextLabel::EndWithDots(float i_Room) const {
    constexpr char32_t c_Dots = U'…';
    const Font& font = Font::Get(m_Font);
    Line& line = m_Lines.back();
    // A line that broke for want of room may take up letters that stood below it; one ended by a
    // newline stops at its own end.
    const size_t most = line.bEnded ? line.end : m_Letters.size();
    float pen = 0;
    size_t end = line.first;
    for (; end < most; ++end) {
        const char32_t c = m_Letters[end].character;
        const float next = pen + (end > line.first ? font.Between(m_Letters[end - 1].character, c) : 0);
        // Room for the dots is held back at each letter, so they fit wherever the loop stops. If
        // not even the first letter fits, the dots stand alone.
        if (next + font.Advance(c) + font.Advance(c_Dots) > i_Room) break;
        m_Letters[end].x = next;
        pen = next + font.Advance(c);
    }
    const Letter last = end > line.first ? m_Letters[end - 1] : Letter{};
    m_Letters.resize(end);
    // The dots take over the color and the link of the letter before them, so a link that was cut
    // can be touched there too.
    m_Letters.push_back({c_Dots, pen, last.color, last.bPlain, end > line.first ? last.link : -1});
    line.end = end + 1;
    line.width = pen + font.Advance(c_Dots);
}

void TextLabel::Layout() const {
    float s = pixelScale();
    // Cheap when nothing has changed, so whoever needs the result simply calls this first. A new
    // screen scale counts as a change even if nothing was marked.
    if (!m_bLayout && s == m_Scale) return;
    if (m_bLayout && m_bLinks) m_Links = FindLinks(m_Text);
    m_bLayout = false;
    m_Scale = s;
    bool bGrows = m_Overflow == Overflow::Grow, bGrowsDown = m_Overflow == Overflow::GrowDown;
    // A growing side is a result and cannot limit the text, so the greatest size allowed is used
    // there instead.
    float room = float(bGrows ? m_MaxWidth : width()) * s,
          high = float(bGrows || bGrowsDown ? m_MaxHeight : height()) * s;
    m_Pixels = std::max(6, int(std::lround(float(m_FontSize) * s)));
    if (!Break(m_Pixels, room, high) && m_Overflow != Overflow::Cut) { // the largest size that fits
        // The search keeps a size taken to fit below and one that failed above. From 20 it tries
        // 14, 17, 15 and 16; if 14 and 15 fit, it ends at 15. The 8 at the bottom is never tried,
        // so text that fits nowhere is set at 8 and may stand out.
        int low = std::min(8, m_Pixels), above = m_Pixels;
        while (low + 1 < above) {
            int middle = (low + above) / 2;
            (Break(middle, room, high) ? low : above) = middle;
        }
        m_Pixels = low;
        // The last size tried may be one that failed, and its lines would still be in the label.
        Break(low, room, high);
    }
    // Kept before the limit of SetAtMost is applied. EvenLabels asks for this value; with the
    // limited one, labels that were once made smaller could not grow again.
    m_FittingPixels = m_Pixels;
    if (int most = int(std::lround(float(m_FontSize) * s * m_AtMost)); most < m_Pixels) {
        m_Pixels = most;
        Break(most, room, high);
    }
    size_t lines = m_MaxLines > 0 ? size_t(m_MaxLines) : m_Lines.size();
    // At least one line is kept however low the label is, and the quarter of a line is the same
    // allowance that Break makes.
    if (m_Overflow == Overflow::Cut)
        lines = std::min(lines, size_t(std::max(1.f, (high + lineHeight(m_Pixels) * 0.25f) / lineHeight(m_Pixels))));
    if (lines < m_Lines.size()) {
        m_Lines.resize(lines);
        if (m_Overflow == Overflow::Cut) EndWithDots(room / float(m_Pixels));
    }
    // Only now are the lines final. Cutting after the turn would take letters by where they are
    // seen and not by the order of reading.
    if (RightToLeft::IsIn(m_Text)) Typesetting::Turn(m_Letters, m_Lines, Font::Get(m_Font));
    if (!bGrows && !bGrowsDown) return;
    m_bInLayout = true;
    auto* self = const_cast<TextLabel*>(this);
    // This calls Layout again, which returns at once because the mark and the scale were set
    // above.
    Vector2 printed = printedSize();
    int before = height();
    // A hundredth is taken off before rounding up, so that 40.003 becomes 40 and not 41.
    self->SetSize(bGrows ? int(std::ceil(printed.x - 0.01f)) : width(), int(std::ceil(printed.y - 0.01f)));
    // The upper edge stays where it is. With the pivot in the middle, 20 more in height move the
    // label down by 10; with the pivot at the top it does not move.
    float sunk = float(height() - before) * (1 - PivotOffset(pivot()).y);
    if (bGrowsDown && sunk != 0) self->transform().SetLocalPosition(transform().localPosition() - Vector3(0, sunk, 0));
    m_bInLayout = false;
}

Vector2 TextLabel::printedSize() const {
    Layout();
    float widest = 0;
    for (const Line& line : m_Lines) widest = std::max(widest, line.width);
    return Vector2(widest * float(m_Pixels), lineHeight(m_Pixels) * float(m_Lines.size())) / m_Scale;
}

float TextLabel::shrunk() const {
    Layout();
    // The wanted size is held at 1 or more, so a label of size 0 does not divide by 0.
    return float(m_Pixels) / std::max(1.f, float(m_FontSize) * m_Scale);
}

float TextLabel::fitting() const {
    Layout();
    return float(m_FittingPixels) / std::max(1.f, float(m_FontSize) * m_Scale);
}
void TextLabel::SetAtMost(float i_Part) {
    if (std::exchange(m_AtMost, i_Part) == i_Part) return;
    // Relayout is avoided on purpose: it would raise s_Changes, and EvenLabels would start over in
    // the next frame because of its own work.
    m_bLayout = true;
    MarkChanged();
}

void EvenLabels::Visit(Fields& v) {
    v("label", label);
}
void EvenLabels::OnLateUpdate() {
    if (std::exchange(m_Seen, TextLabel::s_Changes) == TextLabel::s_Changes) return;
    std::vector<TextLabel*> labels = GetComponentsInChildren<TextLabel>();
    std::erase_if(labels, [&](const TextLabel* l) { return l->name() != label; });
    // Starting at 1 means that the labels are made smaller together but never larger than they
    // were meant to be.
    float least = 1;
    for (const TextLabel* l : labels) least = std::min(least, l->fitting());
    for (TextLabel* l : labels) l->SetAtMost(least);
}

void TextLabel::ShowLinks(const Color& i_Color) {
    m_bLinks = true;
    m_LinkColor = i_Color;
    Relayout();
}
// The pointer leads into m_Links, which a later layout may fill anew, so it should not be kept.
const TextLink* TextLabel::LinkAt(const Vector3& i_World) const {
    Layout();
    const Place place = FindPlace();
    const Vector3 local = transform().InverseTransformPoint(i_World) * m_Scale;
    // Lines are counted downwards from the top: with the top at 40 and lines of 20, a touch at 15
    // gives 1.25 and so the second line.
    const float line = std::floor((place.top - local.y) / lineHeight(m_Pixels)), size = float(m_Pixels);
    if (line < 0 || line >= float(m_Lines.size())) return nullptr;
    const Line& touched = m_Lines[size_t(line)];
    const float x = (local.x - place.Start(touched, size)) / size;
    if (x < 0 || x >= touched.width) return nullptr;
    // From the right, the first letter that begins at or before x is the one touched. This holds
    // for turned lines too, as their letters already stand in the order in which they are seen.
    for (size_t i = touched.end; i-- > touched.first;)
        if (m_Letters[i].x <= x) return m_Letters[i].link < 0 ? nullptr : &m_Links[size_t(m_Letters[i].link)];
    return nullptr;
}

// Uses the lines as they are, so Layout has to run first.
TextLabel::Place TextLabel::FindPlace() const {
    const auto corners = localCorners();
    const Vector2 offset = PivotOffset(pivot());
    const float total = lineHeight(m_Pixels) * float(m_Lines.size()), h = float(height()) * m_Scale;
    TextAlign align = m_Align;
    // An automatic label is aligned to the side on which its pivot lies.
    if (align == TextAlign::Automatic)
        align = offset.x == 0 ? TextAlign::Left : offset.x == 1 ? TextAlign::Right : TextAlign::Center;
    return {.left = corners[0].x * m_Scale,
            .top = std::round(corners[0].y * m_Scale + total + (h - total) * offset.y),
            .width = float(width()) * m_Scale,
            .aside = align == TextAlign::Left    ? 0
                     : align == TextAlign::Right ? 1
                                                 : 0.5f};
}

void TextLabel::Underline(Geometry& g, const Place& i_Place) const {
    // The strokes use the middle of the white shape, so they come from the same texture as the
    // letters and need no draw of their own.
    const Vector4 white = Atlas::Shape("white", 1).region.uv();
    const float u = (white.x + white.z) / 2, v = (white.y + white.w) / 2, size = float(m_Pixels);
    const float thick = std::max(1.f, std::round(size * 0.06f)), alpha = color().a;
    float baseline = i_Place.top - std::round(Font::Get(m_Font).ascender() * size);
    for (const Line& line : m_Lines) {
        const float start = i_Place.Start(line, size), y = baseline - std::round(size * 0.1f);
        // Letters next to each other with the same link share one stroke. It reaches to the start
        // of the next letter, so blanks within a link are underlined as well.
        for (size_t first = line.first, i = first; i < line.end; first = i) {
            while (i < line.end && m_Letters[i].link == m_Letters[first].link) ++i;
            if (m_Letters[first].link < 0) continue;
            const float x0 = std::round(start + m_Letters[first].x * size);
            const float x1 = std::round(start + (i < line.end ? m_Letters[i].x : line.width) * size);
            const Color own = m_Letters[first].color;
            g.Quad(x0 / m_Scale, (y - thick) / m_Scale, x1 / m_Scale, y / m_Scale, u, v, u, v,
                   own.WithAlpha(own.a * alpha));
        }
        baseline -= lineHeight(m_Pixels);
    }
}

void TextLabel::Fill(Geometry& g) {
    Layout();
    Font& font = Font::Get(m_Font);
    const float s = m_Scale, size = float(m_Pixels), line = lineHeight(m_Pixels);
    const Place place = FindPlace();
    int shifts = m_Pixels < 40 ? Font::c_Shifts : 1; // larger letters stand well enough on whole pixels
    Color tint = color();
    size_t at = g.verts.size(), layers = m_Effect == TextEffect::None ? 1 : 2;
    // Room is made for all letters in all layers at once, and what was not used is given back at
    // the end.
    g.Resize(at + m_Letters.size() * layers * 4);
    auto print = [&](Vector2 i_Shift, int i_Outline, const Color* i_Color) {
        Font::Page* pages[Font::c_Shifts];
        for (int i = 0; i < shifts; ++i) pages[i] = &font.GetPage(m_Pixels, i_Outline, i);
        float y = place.top - std::round(font.ascender() * size) + i_Shift.y;
        for (const Line& l : m_Lines) {
            float from = place.Start(l, size) + i_Shift.x;
            for (size_t i = l.first; i < l.end; ++i) {
                const Letter& letter = m_Letters[i];
                // Small letters are drawn at parts of a pixel: the whole part places the quad, the
                // rest picks a page. If there are four shifts, 10.6 gives 10 and page 2.
                float x = from + letter.x * size, whole = shifts > 1 ? std::floor(x) : std::round(x);
                const Glyph& glyph =
                    pages[shifts > 1 ? int((x - whole) * float(shifts)) % shifts : 0]->Get(letter.character);
                if (!glyph.bDrawn) continue;
                float x0 = whole + glyph.left, y1 = y + glyph.top;
                Color own = letter.color;
                // A shadow or outline takes only its alpha from the label. Plain letters keep
                // their own color, and the others are multiplied by the label's.
                Color shade = i_Color         ? i_Color->WithAlpha(i_Color->a * tint.a)
                              : letter.bPlain ? own.WithAlpha(own.a * tint.a)
                                              : own * tint;
                g.Put(at, x0 / s, (y1 - glyph.height) / s, (x0 + glyph.width) / s, y1 / s, glyph.uv, shade);
                at += 4;
                // Only the letters themselves get the gradient, not what lies behind them. Corners
                // 0 and 3 of a quad are the lower ones, 1 and 2 the upper.
                if (!i_Color && m_bGradient) {
                    Color* last = &g.cols[at - 4];
                    last[0] = last[0] * m_GradientBottom;
                    last[3] = last[3] * m_GradientBottom;
                    last[1] = last[1] * m_GradientTop;
                    last[2] = last[2] * m_GradientTop;
                }
            }
            y -= line;
        }
    };
    // The effect is written before the letters so that it lies behind them. Its shift is in whole
    // pixels, so the shadow uses the same page shifts as the letters, and y is turned because down
    // is negative here.
    if (m_Effect == TextEffect::Shadow)
        print({std::round(m_EffectDistance.x * s), -std::round(m_EffectDistance.y * s)}, 0, &m_EffectColor);
    if (m_Effect == TextEffect::Outline)
        print({}, std::max(1, int(std::lround(m_EffectDistance.x * s * 4))), &m_EffectColor);
    print({}, 0, nullptr);
    g.Resize(at); // blanks have no picture
    if (!m_Links.empty()) Underline(g, place);
}

} // namespace engine

template struct engine::Class<engine::TextLabel>;
template struct engine::Class<engine::EvenLabels>;
