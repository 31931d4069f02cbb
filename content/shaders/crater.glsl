// A crater: a bowl, a rim around it, and the earth that it threw out, which lies in heaps on grass that is still there.
#include "decal"
uniform vec4 _Earth;
#ifndef VERTEX
out vec4 o_Color;

void main() {
    vec3 way, place = Inside(way);
    vec3 normal = cross(dFdx(way), dFdy(way)); // before any pixel leaves
    if (any(greaterThan(abs(place), vec3(1.0)))) discard;
    normal = normalize(dot(normal, way) > 0.0 ? -normal : normal);
    vec3 across = normalize(v_Across.xyz), along = normalize(v_Along.xyz), up = normalize(v_Up.xyz);
    vec2 p = place.xz, shift = v_Look.y * vec2(3.7, 1.9);
    float noise = texture(u_Noise, p * 0.21 + shift).r;
    vec2 heaps = texture(u_Noise, p * 0.37 + shift).ba * 2.0 - 1.0;
    float far = length(p), ragged = far + (noise - 0.5) * 0.7, edge = far + (noise - 0.5) * 0.16;

    // How steeply it rises outwards: down into the bowl, which reaches half way, and down again behind the rim.
    float bowl = smoothstep(0.54, 0.40, edge), thrown = smoothstep(1.0, 0.5, far);
    float rise = bowl * min(edge * 3.4, 1.1) - (1.0 - bowl) * 0.5 * smoothstep(0.95, 0.6, edge);
    vec2 slope = p / max(far, 0.05) * rise - heaps * thrown * (0.7 - 0.4 * bowl);
    vec3 turned = normalize(normal - across * slope.x - along * slope.y);

    float soot = bowl * (0.6 + 0.38 * smoothstep(0.45, 0.1, ragged));
    vec3 earth = mix(_Earth.rgb * (0.9 + 0.9 * noise), vec3(0.022, 0.018, 0.015), soot);
    float alpha = max(smoothstep(0.95, 0.45, ragged), bowl);
    // What is steeper than the box, or leaves it, is not of this ground; and the sea keeps none.
    float here = smoothstep(0.1, 0.45, dot(normal, up) + 0.2) * smoothstep(1.0, 0.7, abs(place.y));
    here *= smoothstep(1.0, 0.85, far) * smoothstep(0.25, 0.7, way.y + u_Eye.y);
    o_Color = Relit(way, normal, normalize(mix(normal, turned, here)), earth, alpha * here);
}
#endif
