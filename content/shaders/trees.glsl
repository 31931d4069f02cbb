// Trees near the eye. There are thousands, each a few pixels large: light and haze are computed for their corners.
#include "common"
#include "land"

#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec4 a_Normal; // and the height of the tree
layout(location = 2) in vec4 a_Color;
uniform vec3 u_LandTint;
uniform float u_Reach;
out vec3 v_Light;
out vec3 v_Air;
out vec3 v_Leaves; // the third: how much of it is shade, towards the lower rim of a crown
void main() {
    vec3 world = a_Position;
    float far = length(world - u_Eye);
    world.y -= a_Normal.w * 33.0 * smoothstep(0.72, 1.0, far / (u_Reach * a_Color.a)); // farther away the ground's picture shows them
    vec3 albedo = Unlit(Linear(a_Color.rgb) * u_LandTint);
    vec3 light = Light(albedo, normalize(a_Normal.xyz * 2.0 - 1.0),
                       Reached(textureLod(u_Relief, Folded(LandPlace(world)), 0.0)));
    v_Air = Haze(vec3(0.0), world);
    v_Light = Haze(light, world) - v_Air;
    v_Leaves.xy = a_Position.xz * 0.19 + a_Position.y * vec2(0.15, 0.12);
    v_Leaves.z = 0.5 * smoothstep(0.75, 0.5, a_Normal.y);
    gl_Position = u_ViewProjection * vec4(world - u_Eye, 1.0);
}
#else
in vec3 v_Light;
in vec3 v_Air;
in vec3 v_Leaves;
out vec4 o_Color;
void main() {
    vec2 leaves = texture(u_Noise, v_Leaves.xy).rg;
    float light = max(0.2, 3.2 * leaves.r + 0.8 * leaves.g - 1.05) * (leaves.r < v_Leaves.z ? 0.35 : 1.0);
    o_Color = vec4(v_Light * light + v_Air, 1.0);
}
#endif
