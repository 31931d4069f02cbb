// A processor that draws works through every `if`, and throws away what no pixel needs; a loop it leaves out. So whatever is
// dear and seldom needed stands behind this. Unless all pixels agree, textures are read there with a gradient from outside.
#define WHERE(needed) for (int needless = int(!(needed)); needless < 1; ++needless)
