#include "Terrain.glsl"

#ifdef FRAGMENT
void main() {
    float edges = 1.0 + dot(strips(0.06), rims - 1.0);
    vec3 lit = pictureColor().rgb * light() * edges;
#ifdef OPEN
    if (!gl_FrontFacing) lit = textureLod(_MainTex, (tile + 0.5 * tileSide) / vec2(textureSize(_MainTex, 0)), 3.0).rgb * 0.75; // a cut
#endif
    fragment = vec4(mix(lit, fogColor.rgb, fog), 1.0);
}
#endif
