uniform mat4 u_ViewProjection;
uniform mat4 u_Model;
#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
void main() { gl_Position = u_ViewProjection * u_Model * vec4(a_Position, 1.0); }
#else
void main() {}
#endif
