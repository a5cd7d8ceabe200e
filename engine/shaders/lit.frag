#extension GL_ARB_texture_gather : enable
in vec3 vBase, vSun, vShadow;
in float vFog;
uniform sampler2D uShadow;
uniform vec3 uFogColor;
uniform float uAlpha, uSolid;       // uSolid: 0 if the target's alpha stores the brightness, 1 if it is a real alpha
uniform float uSharpness;
out vec4 color;

float sunlight() { // blends four texels of the shadow map. A second gather would take a tenth of the frame, without a visible difference
    vec2 f = fract(vShadow.xy * vec2(textureSize(uShadow, 0)) - 0.5);
    vec4 a = step(vec4(vShadow.z - 0.0006), textureGather(uShadow, vShadow.xy));
    return clamp((mix(mix(a.w, a.z, f.x), mix(a.x, a.y, f.x), f.y) - 0.5) * uSharpness + 0.5, 0.0, 1.0);
}

#ifdef DETAIL
in vec3 vPaint, vShine, vAt, vNormal;
in vec4 vCoat;
in vec2 vUv;
uniform sampler2D uMap, uSecondMap; // premultiplied
uniform vec4 uMapPlaces[2], uMapUse; // x, y: 1 if the map exists; z, w: 1 if it is inverted
uniform vec4 uTorch;                // the position of its bearer, and its range
uniform vec3 uTorchColor;

vec4 read(sampler2D map, vec2 uv, vec4 place) { return texture(map, uv * place.xy + place.zw); }

vec3 paint() {
#if defined(MAP_Paint)
    vec4 map = read(uMap, vUv, uMapPlaces[0]) * uMapUse.x;
    return vPaint * (map.rgb + 1.0 - map.a);
#elif defined(MAP_Pattern)
    vec2 halves = abs(vec2(read(uMap, vUv, uMapPlaces[0]).a, read(uSecondMap, vUv, uMapPlaces[1]).a) - uMapUse.zw) * uMapUse.xy;
    return mix(vPaint, vCoat.rgb, vCoat.a * (vUv.x < 0.5 ? halves.x : halves.y));
#elif defined(MAP_Snow)
    return mix(vPaint, vCoat.rgb, vCoat.a * mix(1.0, read(uMap, vAt.xz, uMapPlaces[0]).g, uMapUse.x));
#else
    return vPaint;
#endif
}

vec3 torchlight() {
    vec3 way = uTorch.xyz + vec3(0.0, 1.0, 0.0) - vAt;                      // it is held at a height of 1 metre
    float distance = length(way) + 0.001, near = max(1.0 - distance / max(uTorch.w, 0.001), 0.0);
    return uTorchColor * near * near * (0.25 + 0.75 * max(dot(vNormal, way) / distance, 0.0));
}
#endif

void main() {
    vec3 c = vBase;
    if (vSun.r + vSun.g + vSun.b > 0.004) c += vSun * sunlight();
#ifdef DETAIL
    vec3 albedo = paint();
    c = albedo * albedo * (c + torchlight()) + vShine;
#endif
    c = mix(c, uFogColor, vFog * vFog);
    c = max(mix(vec3(dot(c, vec3(0.3, 0.6, 0.1))), c, 1.06), 0.0);          // slightly higher saturation
    c = sqrt(c * (1.0 + c * 0.12) / (1.0 + c * 0.38));                      // tone mapping with a soft shoulder, which keeps the hues in bright sunlight
    float brightness = max(dot(c, vec3(0.3, 0.6, 0.1)), 0.02);              // for the antialiasing
    color = vec4(c, uAlpha < 1.0 ? uAlpha : max(brightness, uSolid));
}
