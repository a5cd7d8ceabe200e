#extension GL_ARB_texture_gather : enable
in vec3 vBase, vSun, vShadow;
in float vFog;
uniform sampler2D uShadow;
uniform vec3 uFogColor;
uniform float uAlpha, uSolid;       // uSolid: 1 where the picture's alpha is needed, 0 where it carries brightness
uniform float uSharpness;
out vec4 color;

float sunlight() { // four points of the shadow map, blended: one gather is as soft as the eye can tell, two cost a tenth of the frame
    vec2 f = fract(vShadow.xy * vec2(textureSize(uShadow, 0)) - 0.5);
    vec4 a = step(vec4(vShadow.z - 0.0006), textureGather(uShadow, vShadow.xy));
    return clamp((mix(mix(a.w, a.z, f.x), mix(a.x, a.y, f.x), f.y) - 0.5) * uSharpness + 0.5, 0.0, 1.0);
}

void main() {
    vec3 c = vBase;
    if (vSun.r + vSun.g + vSun.b > 0.004) c += vSun * sunlight();
    c = mix(c, uFogColor, vFog * vFog);
    c = max(mix(vec3(dot(c, vec3(0.3, 0.6, 0.1))), c, 1.06), 0.0);          // a little more colour than nature
    c = sqrt(c * (1.0 + c * 0.12) / (1.0 + c * 0.38));                      // a soft shoulder keeps hues in bright sun
    float brightness = max(dot(c, vec3(0.3, 0.6, 0.1)), 0.02);              // kept for the edge filter
    color = vec4(c, uAlpha < 1.0 ? uAlpha : max(brightness, uSolid));
}
