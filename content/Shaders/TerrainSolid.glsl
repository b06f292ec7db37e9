#include "Terrain.glsl"

#ifdef FRAGMENT
void main() {
    float edges = 1.0 + dot(strips(0.06), rims - 1.0);
    fragment = vec4(mix(pictureColor().rgb * light() * edges, fogColor.rgb, fog), 1.0);
}
#endif
