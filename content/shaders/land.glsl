// The ground as a picture from above, and its slope.
uniform sampler2D u_Ground;
uniform sampler2D u_Relief;
uniform float u_LandSize;
vec2 LandPlace(vec3 world) { return world.xz / u_LandSize + 0.5; }
