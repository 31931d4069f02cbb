#include "common"
uniform vec4 _Sand;
uniform vec4 _Grass;
uniform vec4 _Dry;
uniform vec4 _Rock;
uniform vec4 _Forest;

#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec3 a_Normal;
out vec3 v_World;
out vec3 v_Normal;
void main() {
    v_World = a_Position;
    v_Normal = a_Normal;
    gl_Position = u_ViewProjection * vec4(a_Position, 1.0);
}
#else
in vec3 v_World;
in vec3 v_Normal;
out vec4 o_Color;

void main() {
    vec3 normal = normalize(v_Normal);
    vec2 p = v_World.xz;
    float far = length(v_World - u_Eye);
    float wide = texture(u_Noise, p * 0.00045).r, middle = texture(u_Noise, p * 0.0035).r;
    float fine = texture(u_Noise, p * 0.031).r;
    float grain = mix(texture(u_Noise, p * 0.21).r, 0.5, smoothstep(150.0, 900.0, far));
    vec3 grass = mix(_Grass.rgb, _Dry.rgb, smoothstep(0.35, 0.62, wide * 0.6 + middle * 0.4));
    // Fields: patches with soft borders on flat land.
    vec2 field = p * 0.0052 + vec2(middle, wide) * 0.9;
    float tone = texture(u_Noise, floor(field) * 0.137).r;
    float flat_ = smoothstep(0.975, 0.995, normal.y) * smoothstep(8.0, 16.0, v_World.y) * (1.0 - smoothstep(90.0, 140.0, v_World.y));
    vec2 border = abs(fract(field) - 0.5);
    grass = mix(grass, mix(_Dry.rgb * 1.12, _Grass.rgb * 0.9, tone), flat_ * 0.75 * smoothstep(0.5, 0.47, max(border.x, border.y)));
    float trees = smoothstep(0.52, 0.6, middle * 0.55 + fine * 0.25 + wide * 0.25) * smoothstep(12.0, 25.0, v_World.y) * smoothstep(0.86, 0.93, normal.y);
    vec3 albedo = mix(grass, _Forest.rgb * (0.75 + 0.5 * fine), trees * 0.85);
    float steep = smoothstep(0.90, 0.78, normal.y + (fine - 0.5) * 0.12);
    vec3 rock = _Rock.rgb * (0.72 + 0.5 * texture(u_Noise, vec2(p.x + p.y, v_World.y * 4.0) * 0.01).r);
    albedo = mix(albedo, rock, steep);
    float shore = smoothstep(6.5, 2.2, v_World.y + (fine - 0.5) * 4.0) * smoothstep(0.8, 0.93, normal.y);
    albedo = mix(albedo, _Sand.rgb, shore);
    albedo *= 0.78 + 0.44 * grain;
    albedo *= mix(0.55, 1.0, smoothstep(-0.6, 0.8, v_World.y)); // wet at the water
    float lit = Sunlit(v_World, normal);
    o_Color = vec4(Haze(Light(albedo, normal, lit), v_World), 1.0);
}
#endif
