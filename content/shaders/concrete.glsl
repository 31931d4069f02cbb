// Slabs of concrete under the open sky: joints, the age of each slab, stains, tar in the cracks, a worn line to taxi along,
// and the low sun on whatever is polished. All of it is computed, so that nothing flickers far away.
#include "model"

#ifndef VERTEX
uniform vec4 _UpperA;
uniform vec4 _UpperB;
uniform vec4 _Lower; // of the painted line
uniform float _Patches; // a slab's side, in metres
out vec4 o_Color;

// How much of a pixel a line covers whose middle is so far away.
float Covered(float far, float width, float pixel) {
    float half_ = width * 0.5;
    return max(0.0, min(far + pixel * 0.5, half_) - max(far - pixel * 0.5, -half_)) / pixel;
}

void main() {
    vec2 at = v_Paint.xz, pixel = max(fwidth(at), vec2(0.0005));
    vec2 slab = floor(at / _Patches + 0.5), off = abs(at - slab * _Patches);
    vec2 joint = _Patches * 0.5 - off;
    float blurred = max(pixel.x, pixel.y) / _Patches; // 1: a pixel sees a whole slab

    float wide = texture(u_Noise, at * 0.013).r, middle = texture(u_Noise, at * 0.071 + 0.3).r;
    float fine = texture(u_Noise, at * 0.61).r, ridges = texture(u_Noise, at * 0.047 + 0.6).g;
    float age = fract(sin(dot(slab, vec2(12.9898, 78.233))) * 43758.5453);
    vec3 albedo = mix(_UpperA.rgb, _UpperB.rgb, mix(age, 0.5, clamp(blurred * 1.5, 0.0, 1.0)));
    albedo *= 0.74 + 0.20 * wide + 0.16 * middle + 0.24 * (fine - 0.5);
    float oil = smoothstep(0.66, 1.0, texture(u_Noise, at * 0.11 + 0.17).r * 0.85 + middle * 0.2);
    albedo *= 1.0 - 0.34 * oil;
    float tar = smoothstep(0.80, 0.92, ridges) * (1.0 - smoothstep(0.02, 0.12, blurred));
    albedo *= 1.0 - 0.14 * tar;

    float line = Covered(at.x, 0.26, pixel.x) * step(at.y, 42.0) * smoothstep(0.30, 0.52, fine * 0.6 + middle * 0.5);
    albedo = mix(albedo, _Lower.rgb, line * 0.85);
    float gap = max(Covered(joint.x, 0.07, pixel.x), Covered(joint.y, 0.07, pixel.y));
    albedo *= 1.0 - 0.72 * gap;

    vec3 normal = normalize(vec3((middle - 0.5) * 0.03, 1.0, (fine - 0.5) * 0.03));
    vec3 way = normalize(v_World - u_Eye), mirror = reflect(way, normal);
    float lit = Sunlit(v_World, vec3(0.0, 1.0, 0.0));
    vec3 color = Light(albedo, normal, lit);
    float rim = 1.0 - max(-way.y, 0.0);
    float polish = (0.25 + 0.75 * smoothstep(0.45, 0.75, wide)) * (0.4 + 0.6 * oil) * (1.0 - gap);
    rim *= rim;
    color += Sky(vec3(mirror.x, abs(mirror.y), mirror.z)) * polish * rim * rim * 0.16 * (0.35 + 0.65 * lit);
    o_Color = vec4(Haze(color, v_World), 1.0);
}
#endif
