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

#ifdef DETAIL
in vec3 vPaint, vShine, vAt, vNormal;
in vec4 vCoat;
in vec2 vUv;
uniform sampler2D uMap, uSecondMap; // premultiplied
uniform vec4 uMapPlaces[2], uMapUse; // whether each is there, and whether it is inverted
uniform vec4 uTorch;                // where its bearer stands, and its reach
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
    vec3 way = uTorch.xyz + vec3(0.0, 1.0, 0.0) - vAt;                      // it is held a metre high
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
    c = max(mix(vec3(dot(c, vec3(0.3, 0.6, 0.1))), c, 1.06), 0.0);          // a little more colour than nature
    c = sqrt(c * (1.0 + c * 0.12) / (1.0 + c * 0.38));                      // a soft shoulder keeps hues in bright sun
    float brightness = max(dot(c, vec3(0.3, 0.6, 0.1)), 0.02);              // kept for the edge filter
    color = vec4(c, uAlpha < 1.0 ? uAlpha : max(brightness, uSolid));
}
