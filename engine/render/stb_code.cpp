// The picture library's code, once. It stands alone: its headers must not be read before it in the same batch.
#define STB_DXT_IMPLEMENTATION
#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <cstring> // stb_dxt.h counts on it

#include <stb_dxt.h>
#include <stb_image.h>
#include <stb_image_write.h>
