// What stands in the world: its vertices, placed and handed on. A shader that paints models includes this, and writes a colour.
#include "common"
uniform mat4 u_Model; // relative to the eye

#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec3 a_Normal;
layout(location = 2) in vec3 a_Paint;
layout(location = 3) in vec4 a_Color;
out vec3 v_World;
out vec3 v_Normal;
out vec3 v_Paint;
out vec3 v_Facing;
out vec4 v_Color;
void main() {
    vec4 place = u_Model * vec4(a_Position, 1.0);
    v_World = place.xyz + u_Eye;
    v_Normal = mat3(u_Model) * a_Normal;
    v_Paint = a_Paint;
    v_Facing = a_Normal;
    v_Color = a_Color;
    gl_Position = u_ViewProjection * place;
}
#else
in vec3 v_World;
in vec3 v_Normal;
in vec3 v_Paint;  // where this point lies on the whole model, in metres
in vec3 v_Facing; // the normal, however the model is turned
in vec4 v_Color;  // its last part tells paint (1) from bare material (0)
#endif
