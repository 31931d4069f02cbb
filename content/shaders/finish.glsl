// From light to a picture: bloom, film curve, a touch of shade in the corners, and smooth edges.
#include "screen"
#ifdef FRAGMENT
uniform sampler2D u_Picture;
uniform sampler2D u_Bloom;
uniform vec2 u_Pixel;
uniform float u_Exposure;
uniform float u_Vignette;
uniform float u_Blackout;
uniform float u_Fringes;
uniform sampler2D u_Soft;  // the same picture, blurred
uniform sampler2D u_Depth;
uniform float u_SoftFrom;  // m; 0: all is sharp
uniform vec3 u_Planes;     // near, far; below 0 when depth runs from 1 to 0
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

void main() {
    vec3 m = At(vec2(0));
    vec3 color = m;
#ifdef SMOOTH // without samples
    vec3 a = At(vec2(-1, -1)), b = At(vec2(1, -1)), c = At(vec2(-1, 1)), d = At(vec2(1, 1));
    float la = Bright(a), lb = Bright(b), lc = Bright(c), ld = Bright(d), lm = Bright(m);
    float low = min(lm, min(min(la, lb), min(lc, ld))), high = max(lm, max(max(la, lb), max(lc, ld)));
    if (high - low > max(0.04, high * 0.11)) { // an edge: blend along it
        vec2 way = vec2(-((la + lb) - (lc + ld)), (la + lc) - (lb + ld));
        float most = max((la + lb + lc + ld) * 0.03, 0.008);
        way = clamp(way / (min(abs(way.x), abs(way.y)) + most), -6.0, 6.0);
        vec3 near = 0.5 * (At(way * (1.0 / 3.0 - 0.5)) + At(way * (2.0 / 3.0 - 0.5)));
        vec3 wide = near * 0.5 + 0.25 * (At(way * -0.5) + At(way * 0.5));
        float lw = Bright(wide);
        color = lw < low || lw > high ? near : wide;
    }
#endif
    if (u_SoftFrom > 0.0) {
        float depth = u_Planes.z * (2.0 * texture(u_Depth, v_Place).r - 1.0);
        float distance = 2.0 * u_Planes.x * u_Planes.y /
                         (u_Planes.y + u_Planes.x - depth * (u_Planes.y - u_Planes.x));
        color = mix(color, Film(texture(u_Soft, v_Place).rgb), smoothstep(u_SoftFrom, 2.5 * u_SoftFrom, distance));
    }
    vec2 q = v_Place - 0.5;
    if (u_Fringes > 0.0) { // eyes that lose their blood see colours apart
        vec2 apart = q * dot(q, q) * u_Fringes * 0.06 / u_Pixel;
        color.r = At(apart).r;
        color.b = At(-apart).b;
    }
    color += texture(u_Bloom, v_Place).rgb * 0.5 * (1.0 - color);
    color = max(mix(vec3(Bright(color)), color, 1.14), 0.0); // film takes some colour away
    color *= max(0.0, 1.0 - (u_Vignette + 5.0 * u_Blackout) * dot(q, q));
    o_Color = vec4(pow(color, vec3(1.0 / 2.2)), clamp(texture(u_Picture, v_Place).a, 0.0, 1.0));
}
#endif
