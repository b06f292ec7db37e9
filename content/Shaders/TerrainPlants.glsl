#include "Terrain.glsl"

// Grass and flowers, cut out of their pictures.

#ifdef FRAGMENT
void main() {
    vec4 color = pictureColor();
    if (color.a < 0.05) discard;
    fragment = vec4(mix(color.rgb / color.a * light(), fogColor.rgb, fog), color.a);
}
#endif
