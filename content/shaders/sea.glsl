#include "common"
uniform vec2 u_Center;
uniform sampler2D u_Heights; // of the land, to know how deep the water is
uniform vec4 u_HeightsPlace; // corner x, z, size x, z
uniform vec2 u_HeightsRange; // lowest, span
uniform vec4 _Deep;
uniform vec4 _Shallow;

#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
out vec3 v_World;
void main() {
    v_World = vec3(a_Position.x + u_Center.x, 0.0, a_Position.z + u_Center.y);
    float far = length(a_Position.xz), calm = 1.0 - smoothstep(200.0, 1200.0, far);
    v_World.y = calm * (sin(v_World.x * 0.09 + u_Time * 1.1) * 0.22 + sin(v_World.z * 0.13 + v_World.x * 0.05 + u_Time * 1.4) * 0.16);
    gl_Position = u_ViewProjection * vec4(v_World, 1.0);
}
#else
in vec3 v_World;
out vec4 o_Color;

vec2 Wave(vec2 p, float scale, vec2 drift) { return texture(u_Noise, p * scale + drift * u_Time).ba * 2.0 - 1.0; }

void main() {
    vec2 p = v_World.xz;
    vec3 way = v_World - u_Eye;
    float far = length(way);
    way /= far;
    float rough = 1.0 / (1.0 + far * 0.0009);
    vec2 slope = Wave(p, 0.0021, vec2(0.004, 0.0015)) * 0.5 + Wave(p, 0.0093, vec2(-0.006, 0.009)) * 0.6;
    slope += (Wave(p, 0.043, vec2(0.021, 0.013)) * 0.6 + Wave(p, 0.17, vec2(-0.05, 0.04)) * 0.35) * rough;
    vec3 normal = normalize(vec3(slope.x * 0.19 * (0.35 + rough), 1.0, slope.y * 0.19 * (0.35 + rough)));

    vec2 place = (p - u_HeightsPlace.xy) / u_HeightsPlace.zw;
    bool known = all(greaterThan(place, vec2(0.0))) && all(lessThan(place, vec2(1.0)));
    float land = known ? u_HeightsRange.x + u_HeightsRange.y * texture(u_Heights, place).r : u_HeightsRange.x;
    float depth = max(-land, 0.0);
    vec3 body = mix(_Shallow.rgb, _Deep.rgb, 1.0 - exp(-depth * 0.075));
    body *= 0.9 + 0.25 * texture(u_Noise, p * 0.0006).r;

    float facing = max(dot(-way, normal), 0.0);
    float mirror = 0.02 + 0.98 * pow(1.0 - facing, 5.0);
    vec3 up = reflect(way, normal);
    vec3 sky = Sky(normalize(vec3(up.x, abs(up.y) + 0.04, up.z)));
    vec3 color = mix(body * (u_Ambient * 0.9 + u_SunColor * 0.35 * max(u_Sun.y, 0.0)), sky, mirror * 0.85);

    // The sun breaks into glints near the eye and into a path far away.
    float sharp = mix(90.0, 420.0, rough);
    float glint = pow(max(dot(normalize(up), u_Sun), 0.0), sharp);
    color += u_SunColor * glint * mix(0.5, 2.2, rough);

    float edge = texture(u_Noise, p * 0.02 + vec2(u_Time * 0.004)).r;
    float foam = smoothstep(2.6, 0.2, depth + sin(depth * 2.4 - u_Time * 0.9) * 0.45) * step(0.001, depth + 0.5);
    foam *= smoothstep(0.38, 0.62, edge + foam * 0.22);
    float caps = smoothstep(0.70, 0.86, texture(u_Noise, p * 0.011 + vec2(u_Time * 0.006, 0.0)).g) *
                 smoothstep(0.58, 0.74, texture(u_Noise, p * 0.09 - vec2(u_Time * 0.01)).r) * rough;
    color = mix(color, (u_Ambient + u_SunColor * 0.8) * 0.72, clamp((known ? foam * 0.8 : 0.0) + caps * 0.35, 0.0, 1.0));
    o_Color = vec4(Haze(color, v_World), 1.0);
}
#endif
