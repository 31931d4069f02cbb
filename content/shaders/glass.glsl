// A canopy: clear from the front, a mirror of the sky along its edges.
// The last part of its colour: no glass where the hull begins.
#include "model"

#ifndef VERTEX
out vec4 o_Color;

void main() {
    vec3 normal = normalize(v_Normal), way = normalize(v_World - u_Eye);
    float thick = 0.26; // from outside; who looks out sees clearly
    if (dot(normal, way) > 0.0) {
        normal = -normal;
        thick = 0.10;
    }
    vec3 mirror = reflect(way, normal);
    float edge = 0.05 + 0.95 * pow(1.0 - max(dot(-way, normal), 0.0), 5.0);
    float glint = pow(max(dot(mirror, u_Sun), 0.0), 700.0) * 12.0 + pow(max(dot(mirror, u_Sun), 0.0), 40.0) * 0.12;
    vec3 color = Around(mirror, 2.0) * edge + u_SunColor * glint * Sunlit(v_World, normal);
    float alpha = clamp(thick + edge + glint, 0.0, 1.0);
    o_Color = vec4(color / alpha, alpha * smoothstep(0.4, 0.9, v_Color.a));
}
#endif
