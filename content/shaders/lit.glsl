// Solid things of one colour, dull or polished, some of them clear.
#include "model"

#ifndef VERTEX
uniform vec4 _Color;
uniform float _Gloss;
uniform float _Emission;
uniform float _Opacity;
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
