// Blades too fast to be seen: soft sectors, fainter towards the tips, with their coloured ends as a ring.
#include "common"
uniform mat4 u_Model; // relative to the eye

#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 2) in vec3 a_Disc; // place on it, and the number of blades
out vec3 v_World;
out vec3 v_Disc;
void main() {
    vec4 place = u_Model * vec4(a_Position, 1.0);
    v_World = place.xyz + u_Eye;
    v_Disc = a_Disc;
    gl_Position = u_ViewProjection * place;
}
#else
uniform vec4 _Color;
uniform vec4 _Tip;
in vec3 v_World;
in vec3 v_Disc;
out vec4 o_Color;

void main() {
    float far = length(v_Disc.xy), turn = atan(v_Disc.x, v_Disc.y) * v_Disc.z / 6.2831853;
    float behind = fract(turn);
    float blade = smoothstep(0.0, 0.12, behind) * (1.0 - smoothstep(0.25, 0.8, behind));
    float alpha = mix(0.20, 0.07, far) * (0.55 + 1.5 * blade) * smoothstep(1.0, 0.975, far);
    vec3 color = mix(_Color.rgb, _Tip.rgb, smoothstep(0.925, 0.935, far) * 0.85);
    color = color * (u_Ambient + u_SunColor * 0.25) + u_SunColor * 0.05 * blade;
    o_Color = vec4(color, alpha);
}
#endif
