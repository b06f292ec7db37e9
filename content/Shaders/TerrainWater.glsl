#include "Terrain.glsl"

// Clear from above and full of sky from the side, with foam along the shore.

#ifdef FRAGMENT
void main() {
    vec4 color = pictureColor();
    vec4 foam = smoothstep(0.0, 0.3, strips(0.13));
    float shore = max(max(foam.x, foam.y), max(foam.z, foam.w));
    float slant = 1.0 - clamp(normalize(toEye).y, 0.0, 1.0);
    vec4 water = mix(color, vec4(skyMiddle.rgb, 1.0) * 0.96, 0.55 * slant * slant * slant);
    vec4 seen = mix(water, vec4(0.95, 0.99, 1.0, 1.0), shore * 0.6);
    fragment = vec4(mix(seen.rgb * min(light(), vec3(1.1)), fogColor.rgb * seen.a, fog), seen.a);
}
#endif
