#include "Terrain.glsl"

#ifdef FRAGMENT
#ifdef OPEN
// The back of what is cut closes the cut, in the colour of its block. The ground is a lawn, or one would see of which blocks its far sides are.
vec3 cut() {
    if (eye.y - toEye.y < followed.y) return vec3(0.53, 0.76, 0.32);
    return textureLod(_MainTex, (tile + 0.5 * tileSide) / vec2(textureSize(_MainTex, 0)), 3.0).rgb * 0.75;
}
#endif

void main() {
    float edges = 1.0 + dot(strips(0.06), rims - 1.0);
    vec3 lit = pictureColor().rgb * light() * edges;
#ifdef OPEN
    if (!gl_FrontFacing) lit = cut();
#endif
    fragment = vec4(mix(lit, fogColor.rgb, fog), 1.0);
}
#endif
