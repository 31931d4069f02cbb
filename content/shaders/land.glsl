// The ground as a picture from above, and its slope.
uniform sampler2D u_Ground;
uniform sampler2D u_Relief;
uniform float u_LandSize;
uniform float u_ReliefShift; // its pixels lie on the corners of the cells
vec2 LandPlace(vec3 world) { return world.xz / u_LandSize + 0.5; }
vec2 Folded(vec2 place) { return abs(mod(place + 1.0, 2.0) - 1.0); } // beyond its edge, mirrored
vec3 Upwards(vec4 relief) { // from the ground
    vec2 slope = (relief.rg - 0.5) / 0.7;
    return normalize(vec3(slope.x, sqrt(max(0.05, 1.0 - dot(slope, slope))), slope.y));
}
float Reached(vec4 relief) { return min(relief.a * 1.667, 1.0); } // by the sun, past the mountains
vec3 Linear(vec3 c) { return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878); } // of what is seen on a screen
uniform float u_Bright; // how much of what is bright stays so: snow
vec3 Unlit(vec3 painted) { return painted * (0.42 + u_Bright * painted); } // it is painted as seen in sunlight, which is added here
vec3 GroundColor(vec2 place) { return Linear(texture(u_Ground, place).rgb); }
