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
    vec3 color = Sky(way) + u_SunColor * smoothstep(0.99988, 0.99996, dot(way, u_Sun)) * 6.0;
    o_Color = vec4(Overcast(color, way, 0.0), 1.0);
}
#endif
