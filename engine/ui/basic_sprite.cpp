#include "engine/ui/basic_sprite.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"

#include <algorithm>

namespace engine {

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
    const Vector4& o = mOuterUV;
    bool x = mFlip == Flip::Horizontally || mFlip == Flip::Both, y = mFlip == Flip::Vertically || mFlip == Flip::Both;
    return {x ? o.z : o.x, y ? o.w : o.y, x ? o.x : o.z, y ? o.y : o.w};
}
Color UIBasicSprite::drawingColor() const {
    Color c = color(); // the transparency of what lies above comes in when it is drawn
    return premultipliedAlpha() ? Color(c.r * c.a, c.g * c.a, c.b * c.a, c.a) : c;
}

static int EvenSize(float f) {
    int size = int(std::nearbyint(f));
    return size + (size & 1);
}
int UIBasicSprite::minWidth() const {
    if (mType != Type::Sliced && mType != Type::Advanced) return Visual::minWidth();
    return std::max(Visual::minWidth(), EvenSize((border().x + border().z) * pixelSize()));
}
int UIBasicSprite::minHeight() const {
    if (mType != Type::Sliced && mType != Type::Advanced) return Visual::minHeight();
    return std::max(Visual::minHeight(), EvenSize((border().y + border().w) * pixelSize()));
}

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

Color UIBasicSprite::GradientAt(float i_X, float i_Y) const {
    auto along = [&] { // how far along the slanted line, from its starting corner
        float angle = Clamp(m_Colors.angle, 0, 360) * 0.017453292f, c = std::cos(angle), s = std::sin(angle);
        float x = Clamp01(i_X), y = Clamp01(i_Y);
        if (c < 0) x = 1 - x;
        if (s < 0) y = 1 - y;
        return std::sqrt(c * x * c * x + s * y * s * y);
    };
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

void UIBasicSprite::AddQuad(Geometry& g, const Color& c, const Vector4& v, const Vector4& u, const Vector4& p) const {
    g.Quad(v.x, v.y, v.z, v.w, u.x, u.y, u.z, u.w, c);
    Color* last = &g.cols[g.cols.size() - 4];
    last[0] = c * GradientAt(p.x, p.y);
    last[1] = c * GradientAt(p.x, p.w);
    last[2] = c * GradientAt(p.z, p.w);
    last[3] = c * GradientAt(p.z, p.y);
}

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
    float nc = float(m_Colors.quadColumns), nr = float(m_Colors.quadRows);
    for (int i = 0; i < m_Colors.quadColumns; ++i)
        for (int j = 0; j < m_Colors.quadRows; ++j) {
            Vector4 part(float(i) / nc, float(j) / nr, float(i + 1) / nc, float(j + 1) / nr);
            AddQuad(g, c, Part(v, part), Part(u, part), part);
        }
}

UIBasicSprite::Slices UIBasicSprite::Slice(const Vector4& v, const Vector4& b) const {
    bool fx = mFlip == Flip::Horizontally || mFlip == Flip::Both, fy = mFlip == Flip::Vertically || mFlip == Flip::Both;
    const Vector4 &o = mOuterUV, &i = mInnerUV;
    Slices s;
    s.p[0] = {v.x, v.y};
    s.p[3] = {v.z, v.w};
    s.p[1] = {v.x + (fx ? b.z : b.x), v.y + (fy ? b.w : b.y)};
    s.p[2] = {v.z - (fx ? b.x : b.z), v.w - (fy ? b.y : b.w)};
    float tx[4] = {o.x, i.x, i.z, o.z}, ty[4] = {o.y, i.y, i.w, o.w};
    for (int k = 0; k < 4; ++k) s.t[k] = {tx[fx ? 3 - k : k], ty[fy ? 3 - k : k]};
    return s;
}

void UIBasicSprite::SlicedFill(Geometry& g, const Vector4& v, const Vector4& u, const Color& c) const {
    Vector4 b = border() * pixelSize();
    if (b == Vector4()) return SimpleFill(g, v, u, c);
    Slices s = Slice(v, b);
    float w = width() < 1 ? 0 : 1 / float(width()), h = height() < 1 ? 0 : 1 / float(height());
    auto place = [&](float x, float y) { return Vector2((x - s.p[0].x) * w, (y - s.p[0].y) * h); };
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

Vector2 UIBasicSprite::TileSize() const {
    Texture* texture = mainTexture();
    if (!texture) return {};
    return Vector2((mInnerUV.z - mInnerUV.x) * float(texture->width()),
                   (mInnerUV.w - mInnerUV.y) * float(texture->height())) *
           pixelSize();
}

void UIBasicSprite::TiledFill(Geometry& g, const Vector4& v, const Color& c) const {
    Vector2 tile = TileSize();
    if (tile.x < 2 || tile.y < 2) return;
    bool fx = mFlip == Flip::Horizontally || mFlip == Flip::Both, fy = mFlip == Flip::Vertically || mFlip == Flip::Both;
    Vector4 pad = padding() * pixelSize(), i = mInnerUV;
    float ua = fx ? i.z : i.x, ub = fx ? i.x : i.z, va = fy ? i.w : i.y, vb = fy ? i.y : i.w;
    float before = fx ? pad.z : pad.x, after = fx ? pad.x : pad.z, below = fy ? pad.w : pad.y,
          above = fy ? pad.y : pad.w;
    if (before + tile.x + after < 1 || below + tile.y + above < 1) return; // it would never come to the other side
    for (float y = v.y; y < v.w; y += below + tile.y + above) {
        float yb = y + below, yt = yb + tile.y, vt = vb;
        if (yt > v.w) {
            vt = Lerp(va, vb, (v.w - yb) / tile.y);
            yt = v.w;
        }
        for (float x = v.x; x < v.z; x += before + tile.x + after) {
            float xl = x + before, xr = xl + tile.x, ur = ub;
            if (xr > v.z) {
                ur = Lerp(ua, ub, (v.z - xl) / tile.x);
                xr = v.z;
            }
            g.Quad(xl, yb, xr, yt, ua, va, ur, vt, c);
        }
    }
}

// Cuts a quarter's four corners along a ray from one of them.
static bool RadialCut(Vector2* p, Vector2* t, float i_Fill, bool i_bInvert, int i_Corner) {
    if (i_Fill < 0.001f) return false;
    if (i_Corner & 1) i_bInvert = !i_bInvert;
    if (!i_bInvert && i_Fill > 0.999f) return true;
    float angle = Clamp01(i_Fill);
    if (i_bInvert) angle = 1 - angle;
    angle *= 1.5707964f;
    float cosine = std::cos(angle), sine = std::sin(angle);
    int i0 = i_Corner, i1 = (i_Corner + 1) % 4, i2 = (i_Corner + 2) % 4, i3 = (i_Corner + 3) % 4;
    for (Vector2* q : {p, t}) {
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

void UIBasicSprite::FilledFill(Geometry& g, Vector4 v, Vector4 u, const Color& c) const {
    float f = mFillAmount;
    if (f < 0.001f) return;
    if (mFillDirection == FillDirection::Horizontal) {
        if (mInvert) {
            v.x = v.z - (v.z - v.x) * f;
            u.x = u.z - (u.z - u.x) * f;
        } else {
            v.z = v.x + (v.z - v.x) * f;
            u.z = u.x + (u.z - u.x) * f;
        }
    } else if (mFillDirection == FillDirection::Vertical) {
        if (mInvert) {
            v.y = v.w - (v.w - v.y) * f;
            u.y = u.w - (u.w - u.y) * f;
        } else {
            v.w = v.y + (v.w - v.y) * f;
            u.w = u.y + (u.w - u.y) * f;
        }
    } else if (f < 1) {
        auto corners = [](const Vector4& r, float x0, float x1, float y0, float y1, Vector2* o) {
            float a = Lerp(r.x, r.z, x0), b = Lerp(r.x, r.z, x1), d = Lerp(r.y, r.w, y0), e = Lerp(r.y, r.w, y1);
            o[0] = {a, d};
            o[1] = {a, e};
            o[2] = {b, e};
            o[3] = {b, d};
        };
        auto cut = [&](float x0, float x1, float y0, float y1, float fill, bool invert, int corner) {
            Vector2 p[4], t[4];
            corners(v, x0, x1, y0, y1, p);
            corners(u, x0, x1, y0, y1, t);
            if (!RadialCut(p, t, fill, invert, corner)) return;
            for (int i = 0; i < 4; ++i) {
                g.verts.push_back(p[i]);
                g.uvs.push_back(t[i]);
                g.cols.push_back(c);
            }
        };
        if (mFillDirection == FillDirection::Radial90) cut(0, 1, 0, 1, f, mInvert, 0);
        if (mFillDirection == FillDirection::Radial180)
            for (int s = 0; s < 2; ++s)
                cut(s ? 0.5f : 0, s ? 1 : 0.5f, 0, 1, Clamp01(2 * f - float(mInvert ? 1 - s : s)), !mInvert,
                    (s + 3) % 4);
        if (mFillDirection == FillDirection::Radial360)
            for (int k = 0; k < 4; ++k) {
                int r = (k + 2) % 4;
                bool bRight = k >= 2, bTop = k == 1 || k == 2;
                cut(bRight ? 0.5f : 0, bRight ? 1 : 0.5f, bTop ? 0.5f : 0, bTop ? 1 : 0.5f,
                    Clamp01(4 * f - float(mInvert ? r : 3 - r)), mInvert, r);
            }
        return;
    }
    if (mApplyGradient && mFillDirection == FillDirection::Horizontal) { // over the whole sprite, not the filled part
        Vector4 all = drawingRect();
        float w = std::max(all.z - all.x, 1.f);
        AddQuad(g, c, v, u, {(v.x - all.x) / w, 0, (v.z - all.x) / w, 1});
    } else
        g.Quad(v.x, v.y, v.z, v.w, u.x, u.y, u.z, u.w, c);
}

void UIBasicSprite::AdvancedFill(Geometry& g, const Vector4& v, const Vector4& u, const Color& c) const {
    if (!mainTexture()) return;
    Vector4 b = border() * pixelSize();
    if (b == Vector4()) return SimpleFill(g, v, u, c);
    Vector2 tile = TileSize();
    tile = {std::max(1.f, tile.x), std::max(1.f, tile.y)};
    Slices s = Slice(v, b);
    auto draw = [&](int x, int y, AdvancedType type, bool bAlongX, bool bAlongY) {
        if (type == AdvancedType::Invisible) return;
        Vector4 p(s.p[x].x, s.p[y].y, s.p[x + 1].x, s.p[y + 1].y), t(s.t[x].x, s.t[y].y, s.t[x + 1].x, s.t[y + 1].y);
        if (type == AdvancedType::Sliced) return g.Quad(p.x, p.y, p.z, p.w, t.x, t.y, t.z, t.w, c);
        float stepX = bAlongX ? tile.x : p.z - p.x, stepY = bAlongY ? tile.y : p.w - p.y;
        if (stepX <= 0 || stepY <= 0) return;
        for (float ys = p.y; ys < p.w; ys += stepY) {
            float yt = ys + stepY, vt = t.w;
            if (yt > p.w) {
                vt = Lerp(t.y, t.w, (p.w - ys) / stepY);
                yt = p.w;
            }
            for (float xs = p.x; xs < p.z; xs += stepX) {
                float xr = xs + stepX, ur = t.z;
                if (xr > p.z) {
                    ur = Lerp(t.x, t.z, (p.z - xs) / stepX);
                    xr = p.z;
                }
                g.Quad(xs, ys, xr, yt, t.x, t.y, ur, vt, c);
            }
        }
    };
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y) {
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
        Vector4 r = Part(v, m_ShadowOffsetRelative) + off;
        return g.Quad(r.x, r.y, r.z, r.w, u.x, u.y, u.z, u.w, m_ShadowColor);
    }
    Vector4 r = v + off;
    float w = width() < 1 ? 0 : (r.z - r.x) / float(width()), h = height() < 1 ? 0 : (r.w - r.y) / float(height());
    Slices s = Slice(r, {b.x * w, b.y * h, b.z * w, b.w * h});
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y)
            g.Quad(s.p[x].x, s.p[y].y, s.p[x + 1].x, s.p[y + 1].y, s.t[x].x, s.t[y].y, s.t[x + 1].x, s.t[y + 1].y,
                   m_ShadowColor);
}

} // namespace engine
