uniform mat4 u_Matrix;
#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec2 a_Place;
layout(location = 2) in vec4 a_Color;
out vec2 v_World;
out vec2 v_Place;
out vec4 v_Color;
void main() {
    v_World = a_Position.xy;
    v_Place = a_Place;
    v_Color = a_Color;
    gl_Position = u_Matrix * vec4(a_Position, 1.0);
    gl_Position.z = 0.0;
}
#else
uniform sampler2D u_Texture;
uniform vec4 u_Clip;
uniform vec2 u_Softness;
uniform float u_bColor; // a photograph comes linear from its texture
in vec2 v_World;
in vec2 v_Place;
in vec4 v_Color;
out vec4 o_Color;
#ifdef EFFECTS
#include "widget_effects"
#endif
void main() {
    vec4 texel = texture(u_Texture, v_Place);
    if (u_bColor > 0.5) texel.rgb = pow(texel.rgb, vec3(1.0 / 2.2));
    vec2 inside = min(v_World - u_Clip.xy, u_Clip.zw - v_World);
    vec2 soft = clamp(inside / max(u_Softness, vec2(0.001)), 0.0, 1.0);
    o_Color = v_Color * texel;
#ifdef EFFECTS
    o_Color = Effects(o_Color, v_World);
#endif
    o_Color.a *= soft.x * soft.y;
}
#endif
