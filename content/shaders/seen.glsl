// How far away what has been drawn so far is, at this pixel: what is blended over it can end softly there, or lie on it.
uniform sampler2D u_Seen;
uniform vec2 u_SeenDepth;
#ifndef VERTEX
float SeenDistance() { // along the camera's axis, like 1 / gl_FragCoord.w
    return u_SeenDepth.y / (texelFetch(u_Seen, ivec2(gl_FragCoord.xy), 0).r - u_SeenDepth.x);
}
#endif
