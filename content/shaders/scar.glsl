// A crater with its rim and the earth it threw out, burnt ground, or a bullet's hole, on top of the land.
#include "common"
#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec3 a_Normal;
layout(location = 2) in vec4 a_Look; // -1 to 1 across, then the kind, and what tells it from the others
out vec3 v_World;
out vec3 v_Normal;
out vec4 v_Look;
void main() {
    v_World = a_Position;
    v_Normal = a_Normal;
    v_Look = a_Look;
    vec3 way = a_Position - u_Eye; // far land is drawn more coarsely, and must not hide it
    gl_Position = u_ViewProjection * vec4(way * (1.0 - clamp(length(way) * 0.000016, 0.0005, 0.02)), 1.0);
}
#else
in vec3 v_World;
in vec3 v_Normal;
in vec4 v_Look;
out vec4 o_Color;
void main() {
    vec2 p = v_Look.xy;
    float far = length(p), noise = texture(u_Noise, p * 0.21 + v_Look.w * vec2(3.7, 1.9)).r;
    float ragged = far + (noise - 0.5) * 0.7;
    vec3 normal = normalize(v_Normal), earth = vec3(0.085, 0.062, 0.042);
    float alpha;
    if (v_Look.z < 0.5) { // the bowl reaches half way, and a rim is around it
        float bowl = smoothstep(0.52, 0.30, far), rim = smoothstep(0.16, 0.0, abs(far - 0.52));
        normal = normalize(normal - vec3(p.x, 0.0, p.y) / max(far, 0.05) * (bowl * far * 2.6 - rim * 0.5));
        earth = mix(earth * (0.9 + 0.9 * noise), vec3(0.022, 0.018, 0.015), bowl * 0.75);
        alpha = max(smoothstep(0.95, 0.45, ragged), bowl);
    } else if (v_Look.z < 1.5) {
        earth = vec3(0.016, 0.014, 0.012);
        alpha = smoothstep(0.95, 0.25, ragged) * 0.85;
    } else {
        earth = mix(earth, vec3(0.02), smoothstep(0.5, 0.2, far));
        alpha = smoothstep(0.9, 0.4, ragged) * 0.9;
    }
    alpha *= smoothstep(1.0, 0.85, far);
    o_Color = vec4(Haze(Light(earth, normal, 1.0), v_World), alpha);
}
#endif
