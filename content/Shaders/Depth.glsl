#include "World.glsl"

// Leaves no colour behind, only how far away something is: for shadows, and for the insides of what one can see through.

#ifdef VERTEX
uniform float _Raised = 0.0;

in vec3 position;

void main() {
    gl_Position = toScreen * world * vec4(position, 1.0);
    if (_Raised > 0.0) gl_Position.z = (_Raised - 2.0) * gl_Position.w;
}
#endif

#ifdef FRAGMENT
out vec4 fragment;

void main() { fragment = vec4(0.0); }
#endif
