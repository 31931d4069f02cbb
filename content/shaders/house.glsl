#include "common"
#include "land"

#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec3 a_Normal;
layout(location = 2) in vec3 a_Wall; // along it, up, and its height; 0 = no windows
layout(location = 3) in vec4 a_Color;
out vec3 v_World;
out vec3 v_Normal;
out vec3 v_Wall;
out vec4 v_Color;
out float v_Lit;
void main() {
    v_Lit = Reached(textureLod(u_Relief, Folded(LandPlace(a_Position)), 0.0));
    v_World = a_Position;
    v_Normal = a_Normal;
    v_Wall = a_Wall;
    v_Color = a_Color;
    gl_Position = u_ViewProjection * vec4(a_Position - u_Eye, 1.0);
}
#else
in vec3 v_World;
in vec3 v_Normal;
in vec3 v_Wall;
in vec4 v_Color;
in float v_Lit;
out vec4 o_Color;

void main() {
    vec3 albedo = v_Color.rgb * 0.52 * (0.86 + 0.28 * texture(u_Noise, v_World.xz * 0.05 + v_World.y * 0.03).r);
    if (v_Wall.z > 0.0) {
        vec2 grid = vec2(2.9, 3.3), at = fract(vec2(v_Wall.x, v_Wall.z - v_Wall.y - 0.9) / grid);
        vec2 soft = fwidth(v_Wall.xy) / grid + 0.01, edge = smoothstep(vec2(0.34, 0.22), vec2(0.34, 0.22) - soft, abs(at - 0.5));
        float window = edge.x * edge.y * clamp(0.5 / max(soft.x, soft.y), 0.35, 1.0);
        albedo = mix(albedo, vec3(0.05, 0.07, 0.08), window * 0.8);
        albedo *= 0.72 + 0.28 * smoothstep(0.0, 4.0, v_Wall.y); // streets are darker
    }
    if (v_Wall.z < 0.0) { // a parapet around a flat roof, and its shade
        float inside = (1.0 - max(abs(v_Wall.x), abs(v_Wall.y))) * -v_Wall.z, soft = fwidth(inside) + 0.05;
        albedo *= mix(1.0, 0.62 + 0.16 * smoothstep(0.6, 1.6, inside), smoothstep(0.5 - soft, 0.5 + soft, inside));
    }
    vec3 normal = normalize(v_Normal);
    o_Color = vec4(Haze(Light(albedo, normal, v_Lit), v_World), 1.0);
}
#endif
