#include "Terrain.glsl"

// One large pane with a frame where it ends. Seen from the side it shows more of the sky.

#ifdef FRAGMENT
void main() {
    vec4 color = pictureColor();
    vec4 frame = smoothstep(0.0, 0.15, strips(0.14));
    float edge = max(max(frame.x, frame.y), max(frame.z, frame.w));
    float slant = 1.0 - abs(dot(normalize(toEye), normalize(cross(dFdx(toEye), dFdy(toEye)))));
    vec4 pane = vec4(mix(color.rgb, skyMiddle.rgb * color.a, 0.5), color.a) * (1.0 + 1.5 * slant * slant * slant);
    vec4 seen = mix(min(pane, vec4(0.9)), vec4(1.0, 0.99, 0.96, 1.0), edge);
    fragment = vec4(mix(seen.rgb * min(light(), vec3(1.1)), fogColor.rgb * seen.a, fog), seen.a);
}
#endif
