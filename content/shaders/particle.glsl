#include "common"
#include "seen"
#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec4 a_Corner; // x, y, how much light it gives by itself, and what tells it from the others
layout(location = 2) in vec4 a_Sun;
layout(location = 3) in vec4 a_Color;
out vec3 v_World;
out vec4 v_Corner;
out vec4 v_Sun;
out vec4 v_Color;
void main() {
    v_World = a_Position;
    v_Corner = a_Corner;
    v_Sun = a_Sun;
    v_Color = vec4(pow(a_Color.rgb, vec3(2.2)), a_Color.a);
    gl_Position = u_ViewProjection * vec4(a_Position - u_Eye, 1.0);
}
#else
uniform int u_Shape; // 0 soft ball, 1 smoke, 2 ribbon, 3 spark, 4 glow
uniform float u_Tall;
in vec3 v_World;
in vec4 v_Corner;
in vec4 v_Sun;
in vec4 v_Color;
out vec4 o_Color;
void main() {
    float alpha, shade = 0.6;
    vec3 color = v_Color.rgb;
    if (u_Shape == 2) {
        alpha = smoothstep(1.0, 0.1, abs(v_Corner.y));
    } else {
        float d = dot(v_Corner.xy, v_Corner.xy);
        if (d > 1.0) discard;
        alpha = u_Shape == 3 ? (1.0 - d) * (1.0 - d) : smoothstep(1.0, 0.1, d);
        if (u_Shape == 4) alpha = (1.0 - d) * (1.0 - d) / (1.0 + 14.0 * d);
        if (u_Shape == 1) { // a round body with a ragged edge, lit from one side
            vec2 place = v_Corner.xy * vec2(0.10, 0.10 * u_Tall) + v_Corner.w * vec2(1.7, 2.9);
            float puff = texture(u_Noise, place).r * 0.6 + texture(u_Noise, place * 2.7).r * 0.4;
            float thick = (1.0 - d) * 1.15 + (puff - 0.5) * 1.5;
            alpha = smoothstep(0.05, 0.85, thick) * (1.0 - d * d);
            vec3 normal = vec3(v_Corner.xy * 0.9, sqrt(1.0 - d)) + vec3(0.0, 0.0, (puff - 0.5) * 1.2);
            shade = clamp(dot(normalize(normal), v_Sun.xyz) * 0.5 + 0.5, 0.0, 1.0);
            shade *= shade * (0.55 + 0.9 * puff);
            color *= mix(1.0, 0.12 + 2.6 * puff * puff, min(v_Corner.z, 1.0)); // fire glows in its depths
        }
    }
    float own = v_Corner.z;
    vec3 sun = mix(vec3(dot(u_SunColor, vec3(0.3, 0.5, 0.2))), u_SunColor, 0.4); // a low sun would turn smoke to brick
    vec3 lit = color * (own > 0.0 ? vec3(own) : u_Ambient * 0.9 + sun * shade);
    alpha *= v_Color.a * clamp((SeenDistance() - 1.0 / gl_FragCoord.w) * v_Sun.w, 0.0, 1.0);
    o_Color = vec4(own > 0.5 ? lit : Haze(lit, v_World), alpha);
}
#endif
