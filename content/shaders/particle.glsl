#include "common"
#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec3 a_Corner; // x, y, and how much light it gives by itself
layout(location = 2) in vec4 a_Color;
out vec3 v_World;
out vec3 v_Corner;
out vec4 v_Color;
void main() {
    v_World = a_Position;
    v_Corner = a_Corner;
    v_Color = a_Color;
    gl_Position = u_ViewProjection * vec4(a_Position, 1.0);
}
#else
uniform int u_Shape; // 0 soft ball, 1 smoke, 2 ribbon, 3 spark
in vec3 v_World;
in vec3 v_Corner;
in vec4 v_Color;
out vec4 o_Color;
void main() {
    float alpha;
    vec3 color = v_Color.rgb;
    if (u_Shape == 2) {
        alpha = smoothstep(1.0, 0.25, abs(v_Corner.y));
    } else {
        float d = length(v_Corner.xy);
        alpha = smoothstep(1.0, u_Shape == 3 ? 0.0 : 0.25, d);
        if (u_Shape == 1) {
            float puff = texture(u_Noise, v_Corner.xy * 0.16 + v_Color.a * 0.37 + v_World.xz * 0.002).r;
            alpha *= smoothstep(0.28, 0.75, puff + (1.0 - d) * 0.5);
            color *= 0.72 + 0.6 * clamp(v_Corner.y * 0.35 + puff * 0.8, 0.0, 1.0);
        }
    }
    vec3 lit = color * mix(u_Ambient + u_SunColor * 0.55, vec3(1.0), min(v_Corner.z, 1.0)) * max(v_Corner.z, 1.0);
    o_Color = vec4(v_Corner.z > 0.5 ? lit : Haze(lit, v_World), v_Color.a * alpha);
}
#endif
