#include "common"
#include "land"
uniform vec2 u_Center;
uniform vec3 u_Deep;
uniform vec3 u_Shallow;
uniform float u_Wind;
uniform vec3 u_Around;
uniform float u_Peaks;

#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
out vec3 v_World;
out float v_Surf;
void main() {
    v_World = vec3(a_Position.x + u_Center.x, 0.0, a_Position.z + u_Center.y);
    float far = length(a_Position.xz), calm = 1.0 - smoothstep(200.0, 1200.0, far);
    v_World.y = calm * u_Wind * (sin(v_World.x * 0.09 + u_Time * 1.1) * 0.2 + sin(v_World.z * 0.13 + v_World.x * 0.05 + u_Time * 1.4) * 0.14);
    // Waves break where much deep water lies around, not along a river.
    v_Surf = u_LandSize > 0.0 ? smoothstep(0.12, 0.24, textureLod(u_Relief, Folded(LandPlace(v_World)), 6.0).b) : 1.0;
    gl_Position = u_ViewProjection * vec4(v_World - u_Eye, 1.0);
}
#else
in vec3 v_World;
in float v_Surf;
out vec4 o_Color;
uniform vec3 u_SeaTint;
uniform float u_Bright;
uniform float u_Endless; // the land goes on beyond its edge

vec4 Wave(vec2 p, float scale, vec2 drift) { return texture(u_Noise, p * scale + drift * u_Time); }

void main() {
    vec2 p = v_World.xz;
    vec3 way = v_World - u_Eye;
    float far = length(way);
    way /= far;

    // Waves of four lengths. Those too small to be seen make the surface rough instead.
    vec2 turned = mat2(0.83, 0.56, -0.56, 0.83) * p, other = mat2(0.94, -0.34, 0.34, 0.94) * p;
    float fine = 1.0 / (1.0 + far * 0.0012);
    vec4 long_ = Wave(other, 0.0017, vec2(-0.0010, -0.0006)), middle = Wave(turned, 0.0067, vec2(-0.004, -0.002));
    vec4 short_ = Wave(p, 0.027, vec2(-0.012, -0.007)), ripple = Wave(turned, 0.113, vec2(-0.035, -0.02));
    vec2 slope = (long_.ba * 2.0 - 1.0) * 0.35 + (middle.ba * 2.0 - 1.0) * 0.6;
    slope += ((short_.ba * 2.0 - 1.0) * 0.65 + (ripple.ba * 2.0 - 1.0) * 0.4) * fine;
    slope *= 0.17 * u_Wind * (0.4 + 0.6 * fine);
    vec3 normal = normalize(vec3(slope.x, 1.0, slope.y));
    float rough = mix(0.24, 0.09, fine) * u_Wind;

    // What lies below: the floor, as far as light gets through the water.
    vec2 place = LandPlace(v_World);
    if (u_Endless > 0.0) place = Folded(place);
    float depth = 50.0;
    vec3 body = u_Deep, shore = vec3(0.0);
    float dry = 0.0; // land, which is drawn coarsely from afar, and lower than it is
    if (u_LandSize > 0.0 && all(greaterThan(place, vec2(0.0))) && all(lessThan(place, vec2(1.0)))) {
        vec4 relief = texture(u_Relief, place + u_ReliefShift);
        depth = relief.b * relief.b * 50.0;
        vec3 ground = GroundColor(place + slope * 0.0006);
        dry = smoothstep(0.98, 0.80, relief.a);
        vec2 slant = (relief.rg - 0.5) / 0.7;
        shore = Light(ground * (0.42 + u_Bright * ground), vec3(slant.x, sqrt(max(0.05, 1.0 - dot(slant, slant))), slant.y), Reached(relief));
        vec3 through = exp(-depth * vec3(0.42, 0.105, 0.085));
        vec3 water = mix(u_Shallow, u_Deep, 1.0 - exp(-depth * 0.085));
        body = mix(water, ground * mix(vec3(0.7), vec3(0.55, 0.95, 0.95), smoothstep(0.0, 2.0, depth)), through);
    }
    float patches = long_.r; // gusts
    body *= (0.88 + 0.24 * patches) * u_SeaTint;
    vec3 color = body * (u_Ambient * 0.8 + u_SunColor * 0.42 * max(u_Sun.y, 0.0));

    // A rough sea mirrors less of the sky, and a higher part of it.
    float facing = clamp(dot(-way, normal), 0.0, 1.0);
    float mirror = 0.02 + 0.98 * pow(1.0 - facing, 5.0 * exp(-2.69 * rough)) / (1.0 + 22.7 * pow(rough, 1.5));
    vec3 up = reflect(way, normal);
    up = normalize(vec3(up.x, abs(up.y) + rough * 0.9, up.z));
    vec3 mirrored = mix(Sky(up), Overcast(Sky(up), up, 6.5), 0.7);
    if (u_Peaks > 0.0) { // mountains stand before the lowest part of it
        vec3 slopes = mix(u_Around * (u_Ambient + u_SunColor * 0.3), u_Horizon, 0.08);
        mirrored = mix(slopes, mirrored, smoothstep(u_Peaks * 0.7, u_Peaks * 1.5, up.y));
    }
    color = mix(color, mirrored, mirror * (0.85 + 0.3 * patches));

    // The sun breaks into glints near the eye and into a path of light far away.
    vec3 half_ = normalize(u_Sun - way);
    float tilt = 1.0 - dot(half_, normal) * dot(half_, normal), spread = rough * rough * 0.55 + 0.0012;
    float glint = exp(-tilt / (spread * max(1.0 - tilt, 0.05))) / spread;
    color += u_SunColor * min(glint * 0.0085 * (0.25 + mirror * 2.0), 9.0) * smoothstep(0.0, 0.1, u_Sun.y);

    // Foam: a wash along the shore, and a few white horses.
    float lace = short_.g * 0.6 + ripple.r * 0.4;
    float wash = smoothstep(1.1, 0.05, depth + sin(depth * 3.0 - u_Time * 0.8 + lace * 4.0) * 0.4);
    float foam = v_Surf * wash * smoothstep(0.42, 0.70, lace + wash * 0.16) * 0.85;
    foam += v_Surf * smoothstep(0.84, 0.97, middle.g) * smoothstep(0.50, 0.75, lace) * 0.5 * fine * smoothstep(0.95, 1.8, u_Wind);
    if (u_Peaks > 0.0) foam *= 0.15; // a lake has no surf
    color = mix(color, (u_Ambient + u_SunColor * 0.7 * max(u_Sun.y, 0.0)) * 0.85, clamp(foam, 0.0, 0.9));
    if (dry > 0.0) color = mix(color, shore, dry);
    o_Color = vec4(Haze(color, v_World), 1.0);
}
#endif
