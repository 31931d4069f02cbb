#include "common"
#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec4 a_Color;
out vec4 v_Color;
void main() {
    v_Color = a_Color;
    gl_Position = u_ViewProjection * vec4(a_Position - u_Eye, 1.0);
}
#else
in vec4 v_Color;
out vec4 o_Color;
void main() { o_Color = v_Color; }
#endif
