// A painted aircraft: camouflage, panel lines, dirt and roundels come from the place on the airframe, so they are sharp
// from any distance and moving surfaces keep their paint.
#include "model"

#ifndef VERTEX
uniform vec4 _UpperA;
uniform vec4 _UpperB;
uniform vec4 _Lower;
uniform vec4 _Band; // around the rear fuselage
uniform float _BandAt;
uniform vec4 _Nose; // in front of the wings, as squadrons painted it
uniform float _NoseAt;
uniform float _Dividing; // height where the lower colour begins
uniform float _Seed;
uniform float _Damage; // soot and bare metal, 0..1
uniform vec4 _AreaLow[8]; // boxes of another colour; w: 1 only above, 2 only below
uniform vec4 _AreaHigh[8]; // w: stripes across the wings, so many metres wide
uniform vec4 _AreaColor[8]; // w: stripes around the hull
uniform float _AreaCount;
uniform vec4 _Roundels[8]; // x, y or z, radius, and the side it lies on: 1 above, 2 below, 3 beside
uniform vec4 _RoundelRed;
uniform vec4 _RoundelBlue;
uniform vec4 _RoundelWhite;
uniform vec4 _RoundelYellow;
uniform float _RoundelCount;
uniform float _Insignia; // 0 rings, 1 a star, 2 a cross, 3 a star on a disc between bars
uniform float _Shine;
uniform vec4 _Stains[8]; // soot of exhausts and guns: where it begins, and how long it is
uniform float _StainCount;
uniform vec4 _PartLow[8]; // boxes of parts that were shot at; w: how badly
uniform vec4 _PartHigh[8];
uniform float _NumLevels;
out vec4 o_Color;

float Largest(vec3 v) { return max(v.x, max(v.y, v.z)); }

float Line(float at, float spacing, float pixel) { // a thin seam every so many metres, never thinner than a pixel
    float part = abs(fract(at / spacing + 0.5) - 0.5) * spacing;
    const float width = 0.004;
    return (1.0 - smoothstep(width, width + pixel, part)) * clamp(width * 2.0 / (pixel + 0.0001), 0.12, 1.0);
}

// Heads of rivets beside the seams of a frame, for who stands near enough to see one.
float Rivets(float along, float aside, float spacing, float pixel) {
    const float c_Apart = 0.055, c_FromSeam = 0.03;
    float head = 0.0;
    WHERE(pixel < 0.02) {
        float row = abs(abs(fract(along / spacing + 0.5) - 0.5) * spacing - c_FromSeam);
        float off = length(vec2(row, (fract(aside / c_Apart) - 0.5) * c_Apart));
        head = (1.0 - smoothstep(0.005, 0.006 + pixel, off)) * (1.0 - smoothstep(0.006, 0.02, pixel));
    }
    return head;
}

// How far outside a five-pointed star, or a cross, in parts of its radius; below 0 is inside.
float Star(vec2 p) {
    float turn = abs(mod(atan(p.x, p.y) + 0.62831853, 1.25663706) - 0.62831853);
    vec2 q = length(p) * vec2(sin(turn), cos(turn));
    return dot(q - vec2(0.0, 1.0), normalize(vec2(1.0 - 0.309, 0.2245)));
}
float Cross(vec2 p) {
    p = abs(p);
    return max(max(p.x, p.y) - 1.0, min(p.x, p.y) - 0.23);
}

// How badly the paint is shot at this place, running out softly at the edges of a part.
float Hurt() {
    float hurt = 0.0;
    for (int i = 0; i < int(_NumLevels); ++i) {
        vec3 off = max(max(_PartLow[i].xyz - v_Paint, v_Paint - _PartHigh[i].xyz), 0.0);
        hurt = max(hurt, _PartLow[i].w * (1.0 - smoothstep(0.1, 0.5, length(off))));
    }
    return hurt;
}
// Bullet holes: a dark middle in a ring of bare metal, one in a cell of a hand's width at most.
vec2 Hole(vec3 facing, float hurt, float soft) {
    vec2 at = (abs(facing.x) > 0.7 ? v_Paint.zy : v_Paint.xz) / 0.34;
    vec2 cell = floor(at);
    vec3 chance = fract(sin(vec3(dot(cell, vec2(12.9, 78.2)), dot(cell, vec2(39.3, 11.1)), dot(cell, vec2(73.1, 52.2)))) * 4375.85);
    if (chance.x >= hurt * 0.4) return vec2(0.0); // at 0 none, also where chance is 0
    float size = 0.022 + 0.03 * chance.y;
    float off = length((at - cell - 0.25 - 0.5 * chance.yz) * 0.34);
    return vec2(1.0 - smoothstep(size - soft, size + soft, off), 1.0 - smoothstep(size * 1.9 - soft, size * 1.9 + soft, off));
}

vec3 Camouflage(vec3 facing, out float spots) {
    vec2 p = vec2(v_Paint.x + v_Paint.y * 1.6, v_Paint.z + v_Paint.y * 0.3 + abs(v_Paint.x) * 0.35);
    spots = texture(u_Noise, p * 0.21 + _Seed).r;
    float wave = texture(u_Noise, p * 0.062 + _Seed).r + 0.12 * spots;
    float edge = fwidth(wave) + 0.012;
    vec3 upper = mix(_UpperA.rgb, _UpperB.rgb, smoothstep(0.56 - edge, 0.56 + edge, wave));
    float border = mix(facing.y * 0.35 + v_Paint.y - _Dividing, facing.y + 0.1, smoothstep(0.5, 0.62, abs(v_Paint.x))); // wings: by their side
    float soft = fwidth(border) + 0.008;
    return mix(upper, _Lower.rgb, smoothstep(soft, -soft, border));
}

float Dulled(float shine, float covered) { // colour lies dull on bare metal
    return mix(shine, min(shine, 0.3), covered);
}

void PaintAreas(vec3 facing, inout vec3 albedo, inout float shine) {
    float soft = Largest(fwidth(v_Paint)) + 0.002;
    for (int i = 0; i < int(_AreaCount); ++i) {
        vec4 low = _AreaLow[i], high = _AreaHigh[i];
        vec3 at = vec3(abs(v_Paint.x), v_Paint.yz);
        float outside = Largest(max(low.xyz - at, at - high.xyz));
        bool turnedAway = low.w > 0.5 && (low.w > 1.5 ? facing.y > 0.0 : facing.y < 0.0);
        WHERE(outside < soft && !turnedAway) {
            vec4 color = _AreaColor[i];
            float stripe = abs(facing.x) > 0.7 ? v_Paint.y : at.x;
            vec2 fields = vec2(high.w > 0.0 ? (stripe - low.x) / high.w : 0.0, color.w > 0.0 ? (high.z - at.z) / color.w : 0.0);
            float covered = smoothstep(soft, -soft, outside) * (1.0 - mod(floor(fields.x) + floor(fields.y), 2.0));
            albedo = mix(albedo, color.rgb, covered);
            shine = Dulled(shine, covered);
        }
    }
}

// Each of these paints one of the insignia around the place where q is 0, and answers how much it covers here.
float PaintRings(vec2 q, float soft, bool beside, inout vec3 albedo) {
    float far = length(q);
    vec3 ring = _RoundelRed.rgb;
    ring = mix(ring, _RoundelWhite.rgb, smoothstep(0.36 - soft, 0.36 + soft, far) * _RoundelWhite.a);
    ring = mix(ring, _RoundelBlue.rgb, smoothstep(0.50 - soft, 0.50 + soft, far));
    if (beside) ring = mix(ring, _RoundelYellow.rgb, smoothstep(0.9 - soft, 0.9 + soft, far));
    float covered = 1.0 - smoothstep(1.0 - soft, 1.0 + soft, far);
    albedo = mix(albedo, ring, covered);
    return covered;
}
float PaintStarBetweenBars(vec2 q, float soft, inout vec3 albedo) {
    float far = length(q);
    vec2 bar = abs(q) - vec2(1.9, 0.25);
    float bars = max(bar.x, bar.y);
    float covered = smoothstep(soft, -soft, min(bars - 0.1, far - 1.0));
    albedo = mix(albedo, _RoundelBlue.rgb, covered);
    albedo = mix(albedo, _RoundelWhite.rgb, smoothstep(soft, -soft, min(max(bars, 1.0 - far), Star(q))));
    return covered;
}
float PaintEdged(float outside, float soft, vec3 color, inout vec3 albedo) { // a star or a cross in a white edge
    float covered = smoothstep(0.09 + soft, 0.09 - soft, outside);
    albedo = mix(albedo, _RoundelWhite.rgb, covered);
    albedo = mix(albedo, color, smoothstep(soft, -soft, outside));
    return covered;
}
float PaintInsignia(vec3 facing, inout vec3 albedo) {
    float covered = 0.0, pixel = Largest(fwidth(v_Paint));
    for (int i = 0; i < int(_RoundelCount); ++i) {
        vec4 r = _Roundels[i];
        bool beside = r.w > 2.5;
        if (beside ? abs(facing.x) < 0.45 : (r.w > 1.5 ? facing.y > -0.3 : facing.y < 0.3)) continue;
        vec2 q = ((beside ? v_Paint.zy : vec2(abs(v_Paint.x), v_Paint.z)) - r.xy) / r.z;
        float far = length(q), soft = pixel / r.z + 0.001, here;
        if (far > 2.1) continue;
        if (_Insignia < 0.5)
            here = PaintRings(q, soft, beside, albedo);
        else if (_Insignia < 1.5)
            here = PaintEdged(Star(q), soft, _RoundelRed.rgb, albedo);
        else if (_Insignia < 2.5)
            here = PaintEdged(Cross(q), soft, vec3(0.02), albedo);
        else
            here = PaintStarBetweenBars(q, soft, albedo);
        covered = max(covered, here);
    }
    return covered;
}

float SootBehind(float dirt) { // exhausts and guns
    float soot = 0.0;
    for (int i = 0; i < int(_StainCount); ++i) {
        vec4 s = _Stains[i];
        float behind = s.z - v_Paint.z;
        WHERE(behind > 0.0 && behind < s.w * 2.5) {
            float off = length(vec2(abs(v_Paint.x) - s.x, v_Paint.y - s.y - behind * 0.02)) / (0.10 + behind * 0.07);
            soot += exp(-behind / s.w * 1.6 - off * off * 1.4) * smoothstep(0.0, 0.1, behind) * (0.4 + 0.8 * dirt);
        }
    }
    return soot;
}

// Panels differ a little, wear along the flow, and meet in fine seams. Answers how the surface mirrors after all that.
float Wear(vec3 facing, float shine, float spots, inout vec3 albedo) {
    vec3 pixel = fwidth(v_Paint);
    bool upright = abs(facing.x) > 0.7;
    float wing = step(0.75, abs(v_Paint.x));
    vec2 panel = vec2(v_Paint.z / 0.62, wing > 0.5 ? (abs(v_Paint.x) - 0.8) / 0.85 : facing.y * 1.4);
    float tone = textureLod(u_Noise, floor(panel + 0.5) * 0.173 + 0.31, 0.0).r;
    float seams = max(Line(v_Paint.z, 0.62, pixel.z), wing * step(abs(facing.x), 0.8) * Line(abs(v_Paint.x) - 0.8, 0.85, pixel.x));
    float dirt = texture(u_Noise, vec2(v_Paint.x * 0.9 + v_Paint.y * 0.8, v_Paint.z * 0.10)).r;
    float rivets = Rivets(v_Paint.z, upright ? v_Paint.y : v_Paint.x, 0.62, max(pixel.z, upright ? pixel.y : pixel.x));
    // Boots, wind and sand take the paint off: along seams, and where wings and nose meet the air.
    float worn = spots + 0.08 * seams + 0.3 * smoothstep(0.5, 0.95, facing.z);
    albedo = mix(albedo, vec3(0.42, 0.43, 0.44), smoothstep(0.99, 1.05, worn) * 0.6 * (1.0 - shine));
    albedo *= (1.0 - 0.42 * seams) * (1.0 - 0.3 * rivets) * (0.56 + 0.14 * tone + 0.18 * dirt + shine * 0.4 * (tone - 0.5));

    float hole = 0.0, soot = 0.0;
    WHERE(_Damage + _NumLevels > 0.0) {
        float hurt = Hurt(), scorched = max(_Damage, hurt * 0.6);
        vec2 shot = Hole(facing, hurt, Largest(pixel) + 0.002);
        hole = shot.x;
        albedo = mix(albedo, vec3(0.34, 0.35, 0.36), shot.y * 0.8);
        soot = smoothstep(0.75 - scorched * 0.55, 0.95 - scorched * 0.5, texture(u_Noise, v_Paint.xz * 0.35 + v_Paint.y).r) * step(0.01, scorched);
    }
    soot += SootBehind(dirt);
    albedo = mix(albedo, vec3(0.025, 0.022, 0.02), max(clamp(soot, 0.0, 0.92), hole));
    return mix(0.04 + shine, 0.04 + shine * 0.5, clamp(dirt + soot, 0.0, 1.0));
}

void main() {
    vec3 normal = normalize(v_Normal), way = normalize(v_World - u_Eye);
    if (dot(normal, way) > 0.0) normal = -normal;
    vec3 facing = normalize(v_Facing);
    if (v_Color.r > 0.5 && v_Color.b < 0.5) facing = facing.yxz; // a rudder, which has its hinge upright
    vec3 albedo = v_Color.rgb;
    float gloss = 0.35, shine = min(_Shine, 0.3);
    if (v_Color.a > 0.5) {
        shine = _Shine;
        float spots;
        albedo = Camouflage(facing, spots);
        PaintAreas(facing, albedo, shine);
        float band = _Band.a * step(abs(v_Paint.z - _BandAt), 0.22) * step(abs(v_Paint.x), 0.9);
        float nose = _Nose.a * step(_NoseAt, v_Paint.z);
        albedo = mix(mix(albedo, _Band.rgb, band), _Nose.rgb, nose);
        float insignia = PaintInsignia(facing, albedo);
        shine = Dulled(shine, max(insignia, max(band, nose)));
        gloss = Wear(facing, shine, spots, albedo);
    }
    float lit = Sunlit(v_World, normal);
    vec3 color = Light(albedo, normal, lit);
    vec3 mirror = reflect(way, normal);
    float rim = pow(1.0 - max(dot(-way, normal), 0.0), 5.0);
    color += Around(mirror, 6.0) * gloss * (0.06 + 0.5 * rim + 0.45 * max(shine - 0.25, 0.0));
    color += u_SunColor * lit * gloss * pow(max(dot(mirror, u_Sun), 0.0), 36.0) * 0.5;
    o_Color = vec4(Haze(color, v_World), 1.0);
}
#endif
