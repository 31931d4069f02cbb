#include "common"
uniform mat4 u_ToWorld; // from the screen to a direction
uniform float u_Clouds;

#ifdef VERTEX
out vec3 v_Way;
void main() {
    vec2 p = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2) * 2.0 - 1.0;
    gl_Position = vec4(p, FAR_DEPTH, 1.0);
    v_Way = (u_ToWorld * vec4(p, 1.0, 1.0)).xyz;
}
#else
in vec3 v_Way;
out vec4 o_Color;

float Cover(vec2 p) {
    float a = texture(u_Noise, p * 0.9 + u_Time * 0.00025).r;
    float b = texture(u_Noise, p * 2.3 - u_Time * 0.0004).r;
    float c = texture(u_Noise, p * 6.1).r;
    float d = texture(u_Noise, p * 15.0).r;
    return a * 0.55 + b * 0.25 + c * 0.13 + d * 0.07;
}

void main() {
    vec3 way = normalize(v_Way);
    vec3 color = Sky(way);
    float sun = dot(way, u_Sun);
    color += u_SunColor * smoothstep(0.99988, 0.99996, sun) * 6.0;
    if (way.y > 0.01 && u_Clouds > 0.0) {
        vec2 p = way.xz / (way.y + 0.12) * 0.16 + u_Eye.xz * 0.00001;
        float cover = Cover(p);
        float thick = smoothstep(0.62 - u_Clouds * 0.28, 0.9 - u_Clouds * 0.2, cover);
        // Denser towards the sun means darker here.
        float shade = clamp((Cover(p + u_Sun.xz * 0.02) - cover) * 4.0 + 0.35, 0.0, 1.0);
        vec3 bright = u_Horizon * 0.55 + u_SunColor * (0.32 + 0.5 * pow(max(sun, 0.0), 8.0));
        vec3 dark = mix(u_Zenith, u_Horizon, 0.6) * 0.85;
        float fade = smoothstep(0.01, 0.2, way.y);
        color = mix(color, mix(bright, dark, shade), thick * fade * 0.9);
    }
    o_Color = vec4(color, 1.0);
}
#endif
