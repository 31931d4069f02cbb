// Blades too fast to be seen: soft sectors, fainter towards the tips, with their coloured ends as a ring.
// v_Paint: the place on their disc, from -1 to 1, and how many they are.
#include "model"

#ifndef VERTEX
uniform vec4 _Color;
uniform vec4 _Tip;
out vec4 o_Color;

void main() {
    float far = length(v_Paint.xy), turn = atan(v_Paint.x, v_Paint.y) * v_Paint.z / 6.2831853;
    float behind = fract(turn);
    float blade = smoothstep(0.0, 0.12, behind) * (1.0 - smoothstep(0.25, 0.8, behind));
    float alpha = mix(0.20, 0.07, far) * (0.55 + 1.5 * blade) * smoothstep(1.0, 0.975, far);
    vec3 color = mix(_Color.rgb, _Tip.rgb, smoothstep(0.925, 0.935, far) * 0.85);
    color = color * (u_Ambient + u_SunColor * 0.25) + u_SunColor * 0.05 * blade;
    o_Color = vec4(color, alpha);
}
#endif
