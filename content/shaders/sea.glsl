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
uniform float u_Endless; // the land goes on beyond its edge

vec4 Wave(vec2 p, float scale, vec2 drift) { return texture(u_Noise, p * scale + drift * u_Time); }

// What lies below: the floor, as far as light gets through the water. shore: land, which is drawn coarsely from afar, and
// lower than it is; its last part says how much of it is seen.
vec3 Below(vec2 slope, out float depth, out vec4 shore) {
    depth = 50.0;
    shore = vec4(0.0);
    vec2 place = LandPlace(v_World);
    if (u_Endless > 0.0) place = Folded(place);
    if (u_LandSize <= 0.0 || any(lessThanEqual(place, vec2(0.0))) || any(greaterThanEqual(place, vec2(1.0)))) return u_Deep;
    vec4 relief = texture(u_Relief, place + u_ReliefShift);
    depth = relief.b * relief.b * 50.0;
    vec3 ground = GroundColor(place + slope * 0.0006);
    shore = vec4(Light(Unlit(ground), Upwards(relief), Reached(relief)), smoothstep(0.98, 0.80, relief.a));
    vec3 through = exp(-depth * vec3(0.42, 0.105, 0.085));
    vec3 water = mix(u_Shallow, u_Deep, 1.0 - exp(-depth * 0.085));
    return mix(water, ground * mix(vec3(0.7), vec3(0.55, 0.95, 0.95), smoothstep(0.0, 2.0, depth)), through);
}

// A rough sea mirrors less of the sky, and a higher part of it.
vec3 Mirrored(vec3 way, vec3 normal, float rough) {
    vec3 up = reflect(way, normal);
    up = normalize(vec3(up.x, abs(up.y) + rough * 0.9, up.z));
    vec3 mirrored = mix(Sky(up), Overcast(Sky(up), up, 6.5), 0.7);
    if (u_Peaks > 0.0) { // mountains stand before the lowest part of it
        vec3 slopes = mix(u_Around * (u_Ambient + u_SunColor * 0.3), u_Horizon, 0.08);
        mirrored = mix(slopes, mirrored, smoothstep(u_Peaks * 0.7, u_Peaks * 1.5, up.y));
    }
    return mirrored;
}

// The sun breaks into glints near the eye and into a path of light far away.
vec3 Glints(vec3 way, vec3 normal, float rough, float mirror) {
    vec3 between = normalize(u_Sun - way);
    float tilt = 1.0 - dot(between, normal) * dot(between, normal), spread = rough * rough * 0.55 + 0.0012;
    float glint = exp(-tilt / (spread * max(1.0 - tilt, 0.05))) / spread;
    return u_SunColor * min(glint * 0.0085 * (0.25 + mirror * 2.0), 9.0) * smoothstep(0.0, 0.1, u_Sun.y);
}

// A wash along the shore, and a few white horses where the wind is strong.
float Foam(float depth, float lace, float horses) {
    float wash = smoothstep(1.1, 0.05, depth + sin(depth * 3.0 - u_Time * 0.8 + lace * 4.0) * 0.4);
    float foam = wash * smoothstep(0.42, 0.70, lace + wash * 0.16) * 0.85;
    foam += horses * smoothstep(0.50, 0.75, lace) * 0.5 * smoothstep(0.95, 1.8, u_Wind);
    return clamp(v_Surf * foam * (u_Peaks > 0.0 ? 0.15 : 1.0), 0.0, 0.9); // a lake has no surf
}

void main() {
    vec2 p = v_World.xz;
    vec3 way = v_World - u_Eye;
    float far = length(way);
    way /= far;

    // Waves of four lengths. Those too small to be seen make the surface rough instead.
    vec2 turned = mat2(0.83, 0.56, -0.56, 0.83) * p, other = mat2(0.94, -0.34, 0.34, 0.94) * p;
    float fine = 1.0 / (1.0 + far * 0.0012);
    vec4 widest = Wave(other, 0.0017, vec2(-0.0010, -0.0006)), wide = Wave(turned, 0.0067, vec2(-0.004, -0.002));
    vec4 narrow = Wave(p, 0.027, vec2(-0.012, -0.007)), ripple = Wave(turned, 0.113, vec2(-0.035, -0.02));
    vec2 slope = (widest.ba * 2.0 - 1.0) * 0.35 + (wide.ba * 2.0 - 1.0) * 0.6;
    slope += ((narrow.ba * 2.0 - 1.0) * 0.65 + (ripple.ba * 2.0 - 1.0) * 0.4) * fine;
    slope *= 0.17 * u_Wind * (0.4 + 0.6 * fine);
    vec3 normal = normalize(vec3(slope.x, 1.0, slope.y));
    float rough = mix(0.24, 0.09, fine) * u_Wind, gusts = widest.r;

    float depth;
    vec4 shore;
    vec3 body = Below(slope, depth, shore) * (0.88 + 0.24 * gusts) * u_SeaTint;
    vec3 color = body * (u_Ambient * 0.8 + u_SunColor * 0.42 * max(u_Sun.y, 0.0));
    float facing = clamp(dot(-way, normal), 0.0, 1.0);
    float mirror = 0.02 + 0.98 * pow(1.0 - facing, 5.0 * exp(-2.69 * rough)) / (1.0 + 22.7 * pow(rough, 1.5));
    color = mix(color, Mirrored(way, normal, rough), mirror * (0.85 + 0.3 * gusts));
    color += Glints(way, normal, rough, mirror);
    color = mix(color, FoamLight(), Foam(depth, narrow.g * 0.6 + ripple.r * 0.4, smoothstep(0.84, 0.97, wide.g) * fine));
    color = mix(color, shore.rgb, shore.a);
    o_Color = vec4(Haze(color, v_World), 1.0);
}
#endif
