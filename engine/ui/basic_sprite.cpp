/*
 * Turns a sprite's rectangle, texture area, border and colour into quads appended to a Geometry.
 * FillSprite stores the outer and inner texture areas, which the helpers read back, and then picks
 * one way of filling by mType. Rectangles are held as left, bottom, right, top in x, y, z, w; Part
 * cuts places and texture by the same fractions, so that a cut sprite shows part of its picture
 * instead of a squeezed one. Where a gradient applies, AddQuad tints each corner by its place in
 * the sprite.
 */
#include "engine/ui/basic_sprite.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"

#include <algorithm>

namespace engine {

// Each string is the name under which Fields gets the member, and it often differs from the
// member's own: m_bApplyShadow goes by "shadow", m_Colors.top by "top_".
void UIBasicSprite::Visit(Fields& v) {
    Visual::Visit(v);
    v("type", mType);
    v("fillDirection", mFillDirection);
    v("fillAmount", mFillAmount);
    v("invert", mInvert);
    v("flip", mFlip);
    v("applyGradient", mApplyGradient);
    v("gradientTop", mGradientTop);
    v("gradientBottom", mGradientBottom);
    v("gradient", m_Gradient);
    v("top_", m_Colors.top);
    v("bottom_", m_Colors.bottom);
    v("left_", m_Colors.left);
    v("right_", m_Colors.right);
    v("topLeft", m_Colors.topLeft);
    v("topRight", m_Colors.topRight);
    v("bottomLeft", m_Colors.bottomLeft);
    v("bottomRight", m_Colors.bottomRight);
    v("start", m_Colors.start);
    v("end", m_Colors.end);
    v("angle", m_Colors.angle);
    v("quadColumns", m_Colors.quadColumns);
    v("quadRows", m_Colors.quadRows);
    v("angledLineGradient", m_Colors.angledLine);
    v("verticalGradient", m_Colors.vertical);
    v("horizontalGradient", m_Colors.horizontal);
    v("shadow", m_bApplyShadow);
    v("shadowColor", m_ShadowColor);
    v("shadowRelative", m_ShadowOffsetRelative);
    v("shadowOffset", m_ShadowOffset);
    v("centerType", centerType);
    v("leftType", leftType);
    v("rightType", rightType);
    v("bottomType", bottomType);
    v("topType", topType);
}

Vector4 UIBasicSprite::drawingUVs() const {
    return Flipped(mOuterUV);
}
// Serves texture areas, borders and padding alike, so that a border's width follows its side of
// the picture. Flipping twice undoes it, so callers have to know whether a value is flipped
// already.
Vector4 UIBasicSprite::Flipped(Vector4 i_Sides) const {
    if (mFlip == Flip::Horizontally || mFlip == Flip::Both) std::swap(i_Sides.x, i_Sides.z);
    if (mFlip == Flip::Vertically || mFlip == Flip::Both) std::swap(i_Sides.y, i_Sides.w);
    return i_Sides;
}
// With premultiplied alpha (1, 0.5, 0, 0.5) becomes (0.5, 0.25, 0, 0.5).
Color UIBasicSprite::drawingColor() const {
    Color c = color(); // the transparency of what lies above comes in when it is drawn
    return premultipliedAlpha() ? Color(c.r * c.a, c.g * c.a, c.b * c.a, c.a) : c;
}

// Rounds to the nearest whole number and then up to an even one: 12.4 gives 12, and 13 gives 14.
static int EvenSize(float f) {
    int size = int(std::nearbyint(f));
    return size + (size & 1);
}
// Both borders must fit side by side; in anything narrower the inner lines that Slice makes would
// cross.
int UIBasicSprite::minWidth() const {
    if (mType != Type::Sliced && mType != Type::Advanced) return Visual::minWidth();
    return std::max(Visual::minWidth(), EvenSize((border().x + border().z) * pixelSize()));
}
int UIBasicSprite::minHeight() const {
    if (mType != Type::Sliced && mType != Type::Advanced) return Visual::minHeight();
    return std::max(Visual::minHeight(), EvenSize((border().y + border().w) * pixelSize()));
}

// The texture areas are stored first because drawingUVs and the fills read them from the members.
// A rectangle without width or height adds nothing. Shadows go in before the sprite's own quads,
// so that in drawing order the sprite comes on top.
void UIBasicSprite::FillSprite(Geometry& g, const Vector4& i_Outer, const Vector4& i_Inner) {
    mOuterUV = i_Outer;
    mInnerUV = i_Inner;
    Vector4 v = drawingRect(), u = drawingUVs();
    if (v.x >= v.z || v.y >= v.w) return;
    Color c = drawingColor();
    switch (mType) {
        case Type::Simple:
            Shadow(g, v, u, false);
            SimpleFill(g, v, u, c);
            break;
        case Type::Sliced:
            Shadow(g, v, u, true);
            SlicedFill(g, v, u, c);
            break;
        case Type::Tiled:
            TiledFill(g, v, c);
            break;
        case Type::Filled:
            FilledFill(g, v, u, c);
            break;
        case Type::Advanced:
            AdvancedFill(g, v, u, c);
            break;
    }
}

// Takes a place as fractions of the sprite, with (0, 0) at the lower left.
Color UIBasicSprite::GradientAt(float i_X, float i_Y) const {
    // At 0 degrees this is x, at 90 it is y, and at 180 it is 1 - x. At 45 degrees it is the root
    // of (x * x + y * y) / 2, so the far corner gives exactly 1. The flips for a negative cosine
    // or sine move the start to the corner that the line leaves from.
    auto along = [&] { // how far along the slanted line, from its starting corner
        float angle = Clamp(m_Colors.angle, 0, 360) * 0.017453292f, c = std::cos(angle), s = std::sin(angle);
        float x = Clamp01(i_X), y = Clamp01(i_Y);
        if (c < 0) x = 1 - x;
        if (s < 0) y = 1 - y;
        return std::sqrt(c * x * c * x + s * y * s * y);
    };
    // Evaluate is not called on a gradient without keys.
    auto advanced = [](const engine::Gradient& g, float t) { return g.keys.empty() ? Color() : g.Evaluate(t); };
    switch (m_Gradient) {
        case Gradient::Legacy:
            return Lerp(mGradientBottom, mGradientTop, i_Y);
        case Gradient::Vertical:
            return Lerp(m_Colors.bottom, m_Colors.top, i_Y);
        case Gradient::Horizontal:
            return Lerp(m_Colors.left, m_Colors.right, i_X);
        case Gradient::Bilinear:
            return Lerp(Lerp(m_Colors.bottomLeft, m_Colors.bottomRight, i_X),
                        Lerp(m_Colors.topLeft, m_Colors.topRight, i_X), i_Y);
        case Gradient::AngledLine:
            return Lerp(m_Colors.start, m_Colors.end, std::min(1.f, along()));
        case Gradient::VerticalAdvanced:
            return advanced(m_Colors.vertical, Clamp01(i_Y));
        case Gradient::HorizontalAdvanced:
            return advanced(m_Colors.horizontal, Clamp01(i_X));
        default:
            return advanced(m_Colors.angledLine, along());
    }
}

// Here v is the place, u the texture area and p the same quad as fractions of the whole sprite.
// Quad has just appended four colours, and they are overwritten in corner order: lower left, upper
// left, upper right, lower right.
void UIBasicSprite::AddQuad(Geometry& g, const Color& c, const Vector4& v, const Vector4& u, const Vector4& p) const {
    g.Quad(v.x, v.y, v.z, v.w, u.x, u.y, u.z, u.w, c);
    Color* last = &g.cols[g.cols.size() - 4];
    last[0] = c * GradientAt(p.x, p.y);
    last[1] = c * GradientAt(p.x, p.w);
    last[2] = c * GradientAt(p.z, p.w);
    last[3] = c * GradientAt(p.z, p.y);
}

// Takes the piece p, in fractions, out of r: (0.25, 0, 0.5, 1) of (10, 20, 110, 70) is (35, 20,
// 60, 70). It works for flipped areas, where x is larger than z, and does not clamp, so a shadow
// may reach beyond its sprite.
static Vector4 Part(const Vector4& r, const Vector4& p) {
    return {LerpUnclamped(r.x, r.z, p.x), LerpUnclamped(r.y, r.w, p.y), LerpUnclamped(r.x, r.z, p.z),
            LerpUnclamped(r.y, r.w, p.w)};
}

void UIBasicSprite::SimpleFill(Geometry& g, const Vector4& v, const Vector4& u, const Color& c) const {
    if (m_Gradient == Gradient::Legacy) {
        if (mApplyGradient)
            AddQuad(g, c, v, u, {0, 0, 1, 1});
        else
            g.Quad(v.x, v.y, v.z, v.w, u.x, u.y, u.z, u.w, c);
        return;
    }
    // Colours blend only between the corners of a quad, so a gradient with several keys needs a
    // grid to show them. With 4 columns the second covers 0.25 to 0.5; neighbours compute their
    // shared edge by the same division, so no gap opens between them.
    float nc = float(m_Colors.quadColumns), nr = float(m_Colors.quadRows);
    for (int i = 0; i < m_Colors.quadColumns; ++i)
        for (int j = 0; j < m_Colors.quadRows; ++j) {
            Vector4 part(float(i) / nc, float(j) / nr, float(i + 1) / nc, float(j + 1) / nr);
            AddQuad(g, c, Part(v, part), Part(u, part), part);
        }
}

// Gives the four lines each way that bound the nine cells; cell x, y runs from line x, y to line x
// + 1, y + 1. A rectangle 0 to 100 with borders of 10 gets its lines at 0, 10, 90 and 100. The
// border and the texture areas are flipped in here, so the caller passes its border unflipped.
UIBasicSprite::Slices UIBasicSprite::Slice(const Vector4& i_Rect, const Vector4& i_Border) const {
    const Vector4 border = Flipped(i_Border), outer = Flipped(mOuterUV), inner = Flipped(mInnerUV);
    Slices slices;
    slices.p[0] = {i_Rect.x, i_Rect.y};
    slices.p[1] = {i_Rect.x + border.x, i_Rect.y + border.y};
    slices.p[2] = {i_Rect.z - border.z, i_Rect.w - border.w};
    slices.p[3] = {i_Rect.z, i_Rect.w};
    slices.t[0] = {outer.x, outer.y};
    slices.t[1] = {inner.x, inner.y};
    slices.t[2] = {inner.z, inner.w};
    slices.t[3] = {outer.z, outer.w};
    return slices;
}

void UIBasicSprite::SlicedFill(Geometry& g, const Vector4& v, const Vector4& u, const Color& c) const {
    Vector4 b = border() * pixelSize();
    // Without borders there are no cells to keep in shape, and the one stretched picture is
    // enough.
    if (b == Vector4()) return SimpleFill(g, v, u, c);
    Slices s = Slice(v, b);
    float w = width() < 1 ? 0 : 1 / float(width()), h = height() < 1 ? 0 : 1 / float(height());
    // Turns a position into fractions of the whole sprite, so that a gradient runs on across the
    // nine cells and does not start again in each.
    auto place = [&](float x, float y) { return Vector2((x - s.p[0].x) * w, (y - s.p[0].y) * h); };
    // The size of one piece when the middle is split as asked; the border cells are cut into
    // pieces no larger than that. With a middle of 80 and 4 columns it is 20, so a border of 10
    // stays whole.
    float sw = (s.p[2].x - s.p[1].x) / float(m_Colors.quadColumns),
          sh = (s.p[2].y - s.p[1].y) / float(m_Colors.quadRows);
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y) {
            if (x == 1 && y == 1 && centerType == AdvancedType::Invisible) continue;
            Vector4 cell(s.p[x].x, s.p[y].y, s.p[x + 1].x, s.p[y + 1].y),
                uv(s.t[x].x, s.t[y].y, s.t[x + 1].x, s.t[y + 1].y);
            int n = 1, m = 1;
            if (m_Gradient != Gradient::Legacy) {
                // A middle that is nearly nothing would cut the borders into millions of pieces.
                n = sw > 0 ? std::max(1, int(std::min(std::ceil((cell.z - cell.x) / sw), 64.f))) : 1;
                m = sh > 0 ? std::max(1, int(std::min(std::ceil((cell.w - cell.y) / sh), 64.f))) : 1;
            } else if (!mApplyGradient) {
                g.Quad(cell.x, cell.y, cell.z, cell.w, uv.x, uv.y, uv.z, uv.w, c);
                continue;
            }
            for (int a = 0; a < n; ++a)
                for (int k = 0; k < m; ++k) {
                    Vector4 part(float(a) / float(n), float(k) / float(m), float(a + 1) / float(n),
                                 float(k + 1) / float(m)),
                        sub = Part(cell, part);
                    Vector2 lo = place(sub.x, sub.y), hi = place(sub.z, sub.w);
                    AddQuad(g, c, sub, Part(uv, part), {lo.x, lo.y, hi.x, hi.y});
                }
        }
}

// The size of one copy in the sprite's units: an inner area from 0.25 to 0.5 of a texture 256 wide
// is 64 pixels, or 32 units at a pixelSize of 0.5. Without a texture it is zero, which TiledFill
// takes as nothing to draw.
Vector2 UIBasicSprite::TileSize() const {
    Texture* texture = mainTexture();
    if (!texture) return {};
    return Vector2((mInnerUV.z - mInnerUV.x) * float(texture->width()),
                   (mInnerUV.w - mInnerUV.y) * float(texture->height())) *
           pixelSize();
}

// Fills a rectangle with copies of one picture; what would stick out at the right and at the top is cut off.
static void Tile(Geometry& o_Geometry, const Vector4& i_Rect, const Vector4& i_Picture, Vector2 i_Size,
                 const Vector4& i_Gaps, const Color& i_Color) {
    // Both steps must be above zero or the loops below would not end; the callers check this
    // before they call.
    const float stepX = i_Gaps.x + i_Size.x + i_Gaps.z;
    const float stepY = i_Gaps.y + i_Size.y + i_Gaps.w;
    for (float y = i_Rect.y; y < i_Rect.w; y += stepY) {
        const float bottom = y + i_Gaps.y;
        // The texture is cut in the same proportion as the place. In a rectangle 100 high, copies
        // of 40 start at 0, 40 and 80; the last is stopped at 100 and shows the lower half of its
        // picture.
        float top = bottom + i_Size.y, topOfPicture = i_Picture.w;
        if (top > i_Rect.w) {
            topOfPicture = Lerp(i_Picture.y, i_Picture.w, (i_Rect.w - bottom) / i_Size.y);
            top = i_Rect.w;
        }
        for (float x = i_Rect.x; x < i_Rect.z; x += stepX) {
            const float left = x + i_Gaps.x;
            float right = left + i_Size.x, rightOfPicture = i_Picture.z;
            if (right > i_Rect.z) {
                rightOfPicture = Lerp(i_Picture.x, i_Picture.z, (i_Rect.z - left) / i_Size.x);
                right = i_Rect.z;
            }
            o_Geometry.Quad(left, bottom, right, top, i_Picture.x, i_Picture.y, rightOfPicture, topOfPicture, i_Color);
        }
    }
}

void UIBasicSprite::TiledFill(Geometry& g, const Vector4& v, const Color& c) const {
    const Vector2 tile = TileSize();
    // Tiny copies would cover the rectangle with a huge number of quads.
    if (tile.x < 2 || tile.y < 2) return;
    const Vector4 gaps = Flipped(padding() * pixelSize());
    // Negative padding can eat up the tile: 10 with gaps of -5 on both sides makes a step of 0,
    // and Tile would stay where it is.
    const bool bGoesOn = gaps.x + tile.x + gaps.z >= 1 && gaps.y + tile.y + gaps.w >= 1; // to the other side, some time
    if (bGoesOn) Tile(g, v, Flipped(mInnerUV), tile, gaps, c);
}

// Cuts a quarter's four corners along a ray from one of them.
static bool RadialCut(Vector2* p, Vector2* t, float i_Fill, bool i_bInvert, int i_Corner) {
    // False tells the caller to add nothing.
    if (i_Fill < 0.001f) return false;
    // From an odd corner the same turn runs the other way round, so the sense is swapped.
    if (i_Corner & 1) i_bInvert = !i_bInvert;
    if (!i_bInvert && i_Fill > 0.999f) return true;
    // The fill becomes an angle within a quarter turn, in radians.
    float angle = Clamp01(i_Fill);
    if (i_bInvert) angle = 1 - angle;
    angle *= 1.5707964f;
    float cosine = std::cos(angle), sine = std::sin(angle);
    int i0 = i_Corner, i1 = (i_Corner + 1) % 4, i2 = (i_Corner + 2) % 4, i3 = (i_Corner + 3) % 4;
    // Places and texture points get the same cut. Take a unit square, corner 0, fill 0.25, not
    // inverted: the ray at 22.5 degrees meets the right side at 0.41, corners 1 and 2 both move to
    // (1, 0.41), and a triangle above the bottom edge remains. At 0.75 the ray leaves through the
    // top, corner 1 moves to (0.41, 1) and the piece keeps four corners.
    for (Vector2* q : {p, t}) {
        // Fresh copies for each pass, since they are scaled below until the larger is 1. They then
        // tell where the ray leaves the rectangle, as fractions of the way from the pivot to the
        // opposite corner.
        float c = cosine, s = sine;
        if (i_Corner & 1) {
            if (s > c) {
                c /= s;
                s = 1;
                if (i_bInvert) q[i1].x = q[i2].x = Lerp(q[i0].x, q[i2].x, c);
            } else if (c > s) {
                s /= c;
                c = 1;
                if (!i_bInvert) q[i2].y = q[i3].y = Lerp(q[i0].y, q[i2].y, s);
            } else
                c = s = 1;
            // This step reads the axis of the opposite corner that the step above left alone, so
            // their order does no harm to the result.
            if (!i_bInvert)
                q[i3].x = Lerp(q[i0].x, q[i2].x, c);
            else
                q[i1].y = Lerp(q[i0].y, q[i2].y, s);
        } else {
            if (c > s) {
                s /= c;
                c = 1;
                if (!i_bInvert) q[i1].y = q[i2].y = Lerp(q[i0].y, q[i2].y, s);
            } else if (s > c) {
                c /= s;
                s = 1;
                if (i_bInvert) q[i2].x = q[i3].x = Lerp(q[i0].x, q[i2].x, c);
            } else
                c = s = 1;
            if (i_bInvert)
                q[i3].y = Lerp(q[i0].y, q[i2].y, s);
            else
                q[i1].x = Lerp(q[i0].x, q[i2].x, c);
        }
    }
    return true;
}

// Same corner order as the colours in AddQuad; the corner numbers of RadialCut count in it.
static void PutCorners(const Vector4& i_Rect, Vector2 (&o_Corners)[4]) {
    o_Corners[0] = {i_Rect.x, i_Rect.y};
    o_Corners[1] = {i_Rect.x, i_Rect.w};
    o_Corners[2] = {i_Rect.z, i_Rect.w};
    o_Corners[3] = {i_Rect.z, i_Rect.y};
}
// Like the hand of a clock: over the whole, or by halves or quarters of it that fill one after the other.
void UIBasicSprite::RadialFill(Geometry& g, const Vector4& v, const Vector4& u, const Color& c) const {
    // Cuts one part of the sprite and appends it directly, because a cut piece is no longer an
    // upright rectangle. Places, texture points and colours must each grow by four, or the later
    // quads would be paired wrongly. The colour is flat: gradients are not applied here.
    auto fill = [&](const Vector4& i_Part, float i_Fill, bool i_bInvert, int i_Corner) {
        Vector2 places[4], uvs[4];
        PutCorners(Part(v, i_Part), places);
        PutCorners(Part(u, i_Part), uvs);
        if (!RadialCut(places, uvs, i_Fill, i_bInvert, i_Corner)) return;
        g.verts.insert(g.verts.end(), std::begin(places), std::end(places));
        g.uvs.insert(g.uvs.end(), std::begin(uvs), std::end(uvs));
        g.cols.insert(g.cols.end(), 4, c);
    };
    if (mFillDirection == FillDirection::Radial90) return fill({0, 0, 1, 1}, mFillAmount, mInvert, 0);
    if (mFillDirection == FillDirection::Radial180) {
        // One half fills before the other starts: at 0.75 the first is full and the second half
        // full. Both turn about the middle of the bottom edge, which is corner 3 of the left half
        // and corner 0 of the right.
        const float first = Clamp01(2 * mFillAmount), second = Clamp01(2 * mFillAmount - 1);
        fill({0, 0, 0.5f, 1}, mInvert ? second : first, !mInvert, 3);
        fill({0.5f, 0, 1, 1}, mInvert ? first : second, !mInvert, 0);
        return;
    }
    const Vector4 quarters[] = {// by the corner at which each touches the middle
                                {0.5f, 0.5f, 1, 1},
                                {0.5f, 0, 1, 0.5f},
                                {0, 0, 0.5f, 0.5f},
                                {0, 0.5f, 0.5f, 1}};
    for (const int corner : {2, 3, 0, 1}) {
        // Not inverted, the upper left quarter comes first, then lower left, lower right and upper
        // right. At 0.6 the quarters get 2.4, 1.4, 0.4 and -0.6 before clamping: two are full, one
        // is cut at 0.4 and the last adds nothing. Inverted, the order is reversed.
        const int before = mInvert ? corner : 3 - corner; // that are full when this one begins
        fill(quarters[corner], Clamp01(4 * mFillAmount - float(before)), mInvert, corner);
    }
}

void UIBasicSprite::FilledFill(Geometry& g, Vector4 v, Vector4 u, const Color& c) const {
    const float f = mFillAmount;
    if (f < 0.001f) return;
    if (mFillDirection == FillDirection::Horizontal) {
        // Inverted, the part left over is the right end: a fill of 0.25 keeps 0.75 to 1.
        const Vector4 part = mInvert ? Vector4(1 - f, 0, 1, 1) : Vector4(0, 0, f, 1);
        v = Part(v, part);
        u = Part(u, part);
    } else if (mFillDirection == FillDirection::Vertical) {
        const Vector4 part = mInvert ? Vector4(0, 1 - f, 1, 1) : Vector4(0, 0, 1, f);
        v = Part(v, part);
        u = Part(u, part);
    } else if (f < 1) {
        // A full circle needs no cutting and goes on to the plain quad below.
        return RadialFill(g, v, u, c);
    }
    if (mApplyGradient && mFillDirection == FillDirection::Horizontal) { // over the whole sprite, not the filled part
        const Vector4 all = drawingRect();
        // At least 1, so that a very narrow sprite does not divide by almost nothing.
        const float across = std::max(all.z - all.x, 1.f);
        AddQuad(g, c, v, u, {(v.x - all.x) / across, 0, (v.z - all.x) / across, 1});
    } else {
        g.Quad(v.x, v.y, v.z, v.w, u.x, u.y, u.z, u.w, c);
    }
}

void UIBasicSprite::AdvancedFill(Geometry& g, const Vector4& v, const Vector4& u, const Color& c) const {
    // The tile size is measured from the texture, so without one there is nothing to lay out.
    if (!mainTexture()) return;
    Vector4 b = border() * pixelSize();
    if (b == Vector4()) return SimpleFill(g, v, u, c);
    Vector2 tile = TileSize();
    // A floor of 1 keeps the steps in Tile moving and limits the number of copies.
    tile = {std::max(1.f, tile.x), std::max(1.f, tile.y)};
    Slices s = Slice(v, b);
    // Fills one of the nine cells: nothing when invisible, one stretched quad when sliced,
    // otherwise copies along the axes that are asked for.
    auto draw = [&](int x, int y, AdvancedType type, bool bAlongX, bool bAlongY) {
        if (type == AdvancedType::Invisible) return;
        Vector4 p(s.p[x].x, s.p[y].y, s.p[x + 1].x, s.p[y + 1].y), t(s.t[x].x, s.t[y].y, s.t[x + 1].x, s.t[y + 1].y);
        if (type == AdvancedType::Sliced) return g.Quad(p.x, p.y, p.z, p.w, t.x, t.y, t.z, t.w, c);
        // An axis that is not tiled takes the cell's whole length as its size, so Tile makes a
        // single copy along it.
        const Vector2 size(bAlongX ? tile.x : p.z - p.x, bAlongY ? tile.y : p.w - p.y);
        // Borders wider than the sprite leave a middle of zero or negative size, on which Tile
        // must not be started.
        if (size.x > 0 && size.y > 0) Tile(g, p, t, size, {}, c);
    };
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y) {
            // For the middle cell of an axis these hold the top or right type, but the branches
            // below do not use them there. Corners are never tiled, and they appear only when both
            // sides that they join are visible.
            AdvancedType row = y == 0 ? bottomType : topType, column = x == 0 ? leftType : rightType;
            if (x == 1 && y == 1)
                draw(x, y, centerType, true, true);
            else if (x == 1)
                draw(x, y, row, true, false);
            else if (y == 1)
                draw(x, y, column, false, true);
            else if (row != AdvancedType::Invisible && column != AdvancedType::Invisible)
                draw(x, y, AdvancedType::Sliced, false, false);
        }
}

void UIBasicSprite::Shadow(Geometry& g, const Vector4& v, const Vector4& u, bool i_bSliced) const {
    if (!m_bApplyShadow) return;
    Vector4 b = border() * pixelSize(), off = m_ShadowOffset;
    if (!i_bSliced || b == Vector4()) {
        // The relative offset is a rectangle in fractions, so (0, 0, 1, 1) keeps the sprite's own;
        // the fixed offset then moves each edge by itself. A sprite (0, 0, 100, 50) with (4, -4,
        // 4, -4) casts its shadow at (4, -4, 104, 46).
        Vector4 r = Part(v, m_ShadowOffsetRelative) + off;
        return g.Quad(r.x, r.y, r.z, r.w, u.x, u.y, u.z, u.w, m_ShadowColor);
    }
    Vector4 r = v + off;
    // The borders grow with the shadow: if the offset widens a sprite of 100 to 120, a border of
    // 10 becomes 12. The relative offset plays no part in the sliced case.
    float w = width() < 1 ? 0 : (r.z - r.x) / float(width()), h = height() < 1 ? 0 : (r.w - r.y) / float(height());
    Slices s = Slice(r, {b.x * w, b.y * h, b.z * w, b.w * h});
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y)
            g.Quad(s.p[x].x, s.p[y].y, s.p[x + 1].x, s.p[y + 1].y, s.t[x].x, s.t[y].y, s.t[x + 1].x, s.t[y + 1].y,
                   m_ShadowColor);
}

} // namespace engine
