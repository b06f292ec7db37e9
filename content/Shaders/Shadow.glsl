#include "World.glsl"

#ifdef VERTEX
in vec3 position;

void main() { gl_Position = toScreen * world * vec4(position, 1.0); }
#endif

#ifdef FRAGMENT
void main() { }
#endif
