// A burnt place, a bullet's hole, foam and wakes on the sea, or the light of a flash.
#include "decal"
uniform vec4 _Earth;
#ifndef VERTEX
out vec4 o_Color;

float Foam(vec2 p, float ragged) { // spreads, and falls apart into lace
    float age = v_Look.z, lace = texture(u_Noise, p * 0.43 + v_Look.y * vec2(2.3, 4.1)).g;
    float torn = sqrt(age), wide = 0.45 + 0.5 * torn;
    float alpha = smoothstep(wide, wide * 0.5, ragged) * smoothstep(torn * 0.9 - 0.25, torn * 0.9 + 0.2, lace);
    return alpha * (1.0 - age) * (1.0 - age) * smoothstep(1.0, 0.7, length(p));
}
float Wake(vec2 p, vec3 world) { // from the bow on
    float back = 0.5 - 0.5 * p.y, aside = abs(p.x);
    float lace = texture(u_Noise, world.xz * 0.031).g * 0.6 + texture(u_Noise, world.xz * 0.11).r * 0.4;
    float arms = smoothstep(0.09 + 0.05 * back, 0.0, abs(aside - 0.14 - 0.8 * back)) * smoothstep(0.0, 0.04, back);
    float middle = smoothstep(0.26 + 0.12 * back, 0.1, aside) * smoothstep(0.0, 0.05, back);
    float foam = max(arms * 0.8, middle) * (1.0 - back) * (1.0 - back);
    return v_Look.z * smoothstep(0.62 - 0.5 * foam, 0.85 - 0.4 * foam, lace + foam * 0.2) * smoothstep(0.0, 0.25, foam);
}

void main() {
    vec3 way, place = Inside(way), world = way + u_Eye;
    vec3 normal = cross(dFdx(way), dFdy(way)); // before any pixel leaves
    if (any(greaterThan(abs(place), vec3(1.0)))) discard;
    normal = normalize(dot(normal, way) > 0.0 ? -normal : normal);
    vec2 p = place.xz;
    float far = length(p), noise = texture(u_Noise, p * 0.21 + v_Look.y * vec2(3.7, 1.9)).r;
    float ragged = far + (noise - 0.5) * 0.7;
    if (v_Look.x > 3.5 && v_Look.x < 4.5) { // the light of a flash, on whatever is near
        float near = max(0.0, 1.0 - dot(place, place)), dark = 1.0 - v_Look.z;
        o_Color = vec4(2.4, 1.2, 0.4, near * near * dark * dark * 0.22);
        return;
    }
    if (v_Look.x > 2.5) {
        float foam = (v_Look.x > 3.5 ? Wake(p, world) : Foam(p, ragged)) * 0.9;
        o_Color = vec4(Haze(FoamLight(), world), foam * smoothstep(1.2, 0.8, abs(world.y)));
        return;
    }
    vec3 earth = _Earth.rgb;
    float alpha;
    if (v_Look.x < 1.5) {
        earth = vec3(0.016, 0.014, 0.012);
        alpha = smoothstep(1.0, 0.4, ragged) * 0.92;
    } else { // a hole, whichever way the wall stands that it is in
        far = length(place);
        ragged = far + (noise - 0.5) * 0.7;
        earth = mix(earth, vec3(0.02), smoothstep(0.5, 0.2, far));
        alpha = smoothstep(0.9, 0.4, ragged) * 0.9;
    }
    alpha *= smoothstep(1.0, 0.85, far);
    if (v_Look.x < 1.5) { // what is steeper than the box, or leaves it, is not of this ground
        float facing = dot(normal, normalize(v_Up.xyz));
        alpha *= smoothstep(0.1, 0.45, facing + 0.2) * smoothstep(1.0, 0.7, abs(place.y));
    }
    alpha *= smoothstep(0.25, 0.7, world.y); // the sea keeps none
    o_Color = vec4(Haze(Light(earth, normal, 1.0), world), alpha);
}
#endif
