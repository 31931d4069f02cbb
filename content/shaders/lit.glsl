// Solid things. The vertex colour's last part tells paint (1) from bare material (0).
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
out vec4 v_Color;
void main() {
    vec4 place = u_Model * vec4(a_Position, 1.0);
    v_World = place.xyz + u_Eye;
    v_Normal = mat3(u_Model) * a_Normal;
    v_Paint = a_Paint;
    v_Color = a_Color;
    gl_Position = u_ViewProjection * place;
}
#else
uniform vec4 _Color;
uniform float _Gloss;
uniform float _Emission;
uniform float _Opacity;
in vec3 v_World;
in vec3 v_Normal;
in vec3 v_Paint;
in vec4 v_Color;
out vec4 o_Color;

void main() {
    vec3 normal = normalize(v_Normal), way = normalize(v_World - u_Eye);
    if (dot(normal, way) > 0.0) normal = -normal;
    vec3 albedo = v_Color.rgb * _Color.rgb;
    float lit = Sunlit(v_World, normal);
    vec3 color = Light(albedo, normal, lit) + albedo * _Emission;
    vec3 mirror = reflect(way, normal);
    float rim = pow(1.0 - max(dot(-way, normal), 0.0), 5.0);
    float shine = _Gloss * (0.04 + 0.5 * rim);
    color += Sky(vec3(mirror.x, abs(mirror.y), mirror.z)) * shine;
    color += u_SunColor * lit * _Gloss * pow(max(dot(mirror, u_Sun), 0.0), 24.0 + _Gloss * 200.0) * (0.4 + _Gloss);
    o_Color = vec4(Haze(color, v_World), clamp(_Opacity + shine, 0.0, 1.0));
}
#endif
