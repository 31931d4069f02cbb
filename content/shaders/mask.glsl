uniform mat4 u_ViewProjection;
uniform mat4 u_Model;
uniform float u_Value;
#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
void main() { gl_Position = u_ViewProjection * u_Model * vec4(a_Position, 1.0); }
#else
out vec4 o_Color;
void main() { o_Color = vec4(u_Value); }
#endif
