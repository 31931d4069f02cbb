// Two rings and a fill, one over the other.
#include "decal"
uniform vec4 _Inner;
uniform vec4 _Outer;
uniform vec4 _Fill;
uniform float _InnerPart; // of the outer ring's radius
uniform float _Filled;
#ifndef VERTEX
out vec4 o_Color;
vec4 Over(vec4 below, vec4 color, float strength) {
    float alpha = color.a * strength;
    return vec4(mix(below.rgb, color.rgb, alpha / max(alpha + below.a * (1.0 - alpha), 0.001)), alpha + below.a * (1.0 - alpha));
}
void main() {
    vec3 way, place = Inside(way);
    float far = length(place.xz) * 1.2, away = length(way);
    // How much of the mark a pixel shows. Where a tree or a wing ends, its neighbour is far behind: no line is as wide as that.
    float level = 1.2 * length(v_Across.xyz) * away / float(textureSize(u_Seen, 0).y);
    float pixel = min(fwidth(far), 1.5 * level * away / max(abs(way.y), 0.1 * away));
    if (far > 1.2 || abs(place.y) > 1.0) discard;
    float width = max(0.012, pixel * 0.9), turn = fract(atan(place.x, place.z) / 6.2831853);
    float day = clamp(dot(u_SunColor, vec3(0.11)), 0.25, 1.0); // under dark clouds it would shine
    vec4 color = vec4(_Fill.rgb * day, _Fill.a * smoothstep(1.0, 1.0 - pixel, far) * step(turn, _Filled));
    vec4 rim = vec4(0.01, 0.02, 0.03, 0.65); // a white ring has to be seen on snow
    color = Over(color, rim, smoothstep(2.6 * width + pixel, 1.8 * width, min(abs(far - _InnerPart), abs(far - 1.0))));
    color = Over(color, _Inner, smoothstep(width + pixel, width, abs(far - _InnerPart)));
    o_Color = Over(color, _Outer, smoothstep(width + pixel, width, abs(far - 1.0)));
    o_Color.a *= smoothstep(1.0, 0.4, abs(place.y)); // up a cliff it fades
}
#endif
