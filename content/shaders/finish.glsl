// From light to a picture: film curve, a touch of shade in the corners, smooth edges, and with EFFECTS bloom, a soft distance
// and fringes of colour. A processor that draws computes what is switched off as well, so the plain one leaves them out.
#include "screen"
#ifdef FRAGMENT
uniform sampler2D u_Picture;
uniform vec2 u_Pixel;
uniform float u_Exposure;
uniform float u_Vignette;
uniform float u_Blackout;
#ifdef EFFECTS
uniform sampler2D u_Bloom;
uniform float u_Fringes;
uniform sampler2D u_Soft;  // the same picture, blurred
uniform sampler2D u_Depth;
uniform float u_SoftFrom;  // m; 0: all is sharp
uniform vec3 u_Planes;     // near, far; below 0 when depth runs from 1 to 0
#endif
in vec2 v_Place;
out vec4 o_Color;

vec3 Film(vec3 c) {
    c *= u_Exposure;
    return clamp((c * (2.51 * c + 0.03)) / (c * (2.43 * c + 0.59) + 0.14), 0.0, 1.0);
}
float Bright(vec3 c) { return dot(c, vec3(0.3, 0.59, 0.11)); }
vec3 At(vec2 offset) {
    vec4 c = texture(u_Picture, v_Place + offset * u_Pixel);
    return Film(c.rgb / clamp(c.a, 0.004, 1.0)); // a clear background takes no part in an edge's colour
}

float BrightAt(ivec2 place) { // close enough to find edges
    vec4 c = texelFetch(u_Picture, clamp(place, ivec2(0), textureSize(u_Picture, 0) - 1), 0);
    return Film(vec3(Bright(c.rgb) / clamp(c.a, 0.004, 1.0))).r;
}

void main() {
#ifdef SMOOTH // without samples
    ivec2 place = ivec2(v_Place / u_Pixel);
    float la = BrightAt(place + ivec2(-1, -1)), lb = BrightAt(place + ivec2(1, -1));
    float lc = BrightAt(place + ivec2(-1, 1)), ld = BrightAt(place + ivec2(1, 1)), lm = BrightAt(place);
    float low = min(lm, min(min(la, lb), min(lc, ld))), high = max(lm, max(max(la, lb), max(lc, ld)));
    bool edge = high - low > max(0.04, high * 0.11);
    vec2 way = vec2(-((la + lb) - (lc + ld)), (la + lc) - (lb + ld));
    float most = max((la + lb + lc + ld) * 0.03, 0.008);
    way = edge ? clamp(way / (min(abs(way.x), abs(way.y)) + most), -6.0, 6.0) : vec2(0.0);
    vec3 near = vec3(0.0), color = vec3(0.0);
    for (int i = 0; i < (edge ? 4 : 1); ++i) { // blend along an edge; elsewhere the first place is the pixel itself
        vec3 c = At(way * (float(i) / 3.0 - 0.5));
        color += c;
        if (i == 1 || i == 2) near += c * 0.5;
    }
    if (edge) {
        color *= 0.25;
        float lw = Bright(color);
        if (lw < low || lw > high) color = near;
    }
#else
    vec3 color = At(vec2(0));
#endif
#ifdef EFFECTS
    if (u_SoftFrom > 0.0) {
        float depth = u_Planes.z * (2.0 * texture(u_Depth, v_Place).r - 1.0);
        float distance = 2.0 * u_Planes.x * u_Planes.y /
                         (u_Planes.y + u_Planes.x - depth * (u_Planes.y - u_Planes.x));
        color = mix(color, Film(texture(u_Soft, v_Place).rgb), smoothstep(u_SoftFrom, 2.5 * u_SoftFrom, distance));
    }
#endif
    vec2 q = v_Place - 0.5;
#ifdef EFFECTS
    if (u_Fringes > 0.0) { // eyes that lose their blood see colours apart
        vec2 apart = q * dot(q, q) * u_Fringes * 0.06 / u_Pixel;
        color.r = At(apart).r;
        color.b = At(-apart).b;
    }
    color += texture(u_Bloom, v_Place).rgb * 0.5 * (1.0 - color);
#endif
    color = max(mix(vec3(Bright(color)), color, 1.14), 0.0); // film takes some colour away
    color *= max(0.0, 1.0 - (u_Vignette + 5.0 * u_Blackout) * dot(q, q));
    o_Color = vec4(pow(color, vec3(1.0 / 2.2)), clamp(texture(u_Picture, v_Place).a, 0.0, 1.0));
}
#endif
