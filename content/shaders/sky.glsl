#include "common"
uniform mat4 u_ToWorld; // from the screen to a direction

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

void main() {
    vec3 way = normalize(v_Way);
    vec4 clouds = Clouds(way, 0.0);
    float open = 1.0 - clouds.a, off = 1.0 - dot(way, u_Sun);
    vec3 color = Sky(way);
    // So bright that even a little of it would outshine a cloud, and what is thin blurs it.
    WHERE(off < 0.03) {
        float sun = smoothstep(0.00012, 0.00004, off) * 6.0 + exp(-off * 2500.0) * 1.2 + exp(-off * 260.0) * 0.3;
        color += u_SunColor * sun * open * open * open;
    }
    o_Color = vec4(color * open + clouds.rgb, 1.0);
}
#endif
