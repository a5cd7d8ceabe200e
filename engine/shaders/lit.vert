// Computes the light for each vertex, because the models have flat facets. The fragment shader only adds shadows and fog.
// With BONES, the vertices move with bones and are tinted by the material. Without it, they belong to rigid scenery that sways in the wind.
// With DETAIL, the fragment shader applies the colour, because it depends on a texture or the light of a torch. It gets the light alone.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec3 extra;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 tags;      // bone, tint, sway, wave

uniform mat4 uView, uSunView;
uniform vec3 uEye, uToSun, uSun, uSky, uGround, uRim;
uniform vec2 uFog;
uniform vec4 uShade;                    // the sunlight that remains in shadows, and the distance at which shadows end
uniform float uTime, uLamps;
#ifdef BONES
uniform vec4 uBones[180];               // three rows of a matrix for each bone
uniform vec4 uTints[32];
uniform vec4 uColor, uRimLight, uSnow, uStuff;
uniform vec3 uGlow;
uniform vec2 uWobble;
#else
uniform vec4 uBones[3];
uniform vec4 uClouds;                   // the number per metre along x and z, how far they have drifted, how dark their shadows are
#endif

out vec3 vBase, vSun, vShadow;
out float vFog;
#ifdef DETAIL
layout(location = 5) in vec3 marks;     // halo, pattern, clear
layout(location = 6) in vec2 uv;
out vec3 vPaint, vShine, vAt, vNormal;
out vec4 vCoat;                         // the colour that a map can put over the paint, and its opacity
out vec2 vUv;
#endif

float osc(float x) { x = abs(fract(x * 0.159) * 2.0 - 1.0); return x * x * (6.0 - 4.0 * x) - 1.0; } // approximates sin(), which is slow in software

void main() {
#ifdef BONES
    int bone = int(tags.x + 0.5) * 3;
#else
    const int bone = 0;
#endif
    vec4 r0 = uBones[bone], r1 = uBones[bone + 1], r2 = uBones[bone + 2], at = vec4(position, 1.0);
    vec3 p = vec3(dot(r0, at), dot(r1, at), dot(r2, at)), n = normalize(vec3(dot(r0.xyz, normal), dot(r1.xyz, normal), dot(r2.xyz, normal)));
    vec3 paint = color.rgb, shine = vec3(0.0);
    float glow = 1.0 - color.a;
#ifdef BONES
    p.y += dot(position.xz, uWobble);
    paint *= uTints[int(tags.y + 0.5)].rgb * uColor.rgb;
    paint = mix(paint, uStuff.rgb * (0.5 + 0.8 * dot(paint, vec3(0.3, 0.6, 0.1))), uStuff.a);
    float snow = uSnow.a * clamp(n.y * 2.8 - 1.75, 0.0, 1.0);         // slopes such as roofs get little snow, so that their colour is visible
#ifndef MAP_Snow
    paint = mix(paint, uSnow.rgb, snow);
#endif
#else
    float sway = tags.z * 0.0005, wave = tags.w * 0.01;
    p.xz += vec2(osc(uTime * 1.7 + p.x + p.z * 0.7), osc(uTime * 1.3 + p.x * 0.8)) * sway;
    float height = osc(uTime * 1.4 + p.x * 1.7 + p.z) * osc(uTime * 0.9 + p.z * 2.1);
    p.y += height * 0.04 * wave;
    shine = vec3(max(height - 0.35, 0.0) * 0.35 * ceil(wave));     // bright crests of waves
#endif
    gl_Position = uView * vec4(p, 1.0);
    vec3 albedo = paint * paint;                                   // gamma 2 to linear
    vec3 toEye = uEye - p;
    float distance = length(toEye), rim = 1.0 - max(dot(n, toEye) / distance, 0.0), up = n.y * 0.5 + 0.5;
    vShadow = (uSunView * vec4(p + n * 0.06, 1.0)).xyz * 0.5 + 0.5;
#ifdef BONES
    shine = uGlow * (0.4 + 0.6 * albedo) + uRimLight.rgb * pow(max(rim, 0.0001), uRimLight.a);
    vShadow.z -= 0.004;                                            // half a metre, so that a hat does not shade the face below it
#endif
#ifdef DETAIL
    vPaint = paint;
    vShine = shine;
    vAt = p;
    vNormal = n;
    vUv = uv;
#ifdef MAP_Snow
    vCoat = vec4(uSnow.rgb, snow);
#else
    vCoat = vec4(uTints[int(marks.y + 0.5)].rgb * uColor.rgb * (160.0 / 255.0), min(marks.y, 1.0));
#endif
    albedo = vec3(1.0);
    shine = vec3(0.0);
#endif
    vec3 light = mix(uGround, uSky, up) + uRim * rim * rim * rim * up + extra * extra * (4.0 * uLamps);
    vSun = albedo * uSun * clamp(dot(n, uToSun) * 0.92 + 0.08, 0.0, 1.0) * (1.0 - glow);
#ifndef BONES
    vec2 cloud = p.xz * uClouds.xy * 6.28 - uClouds.z;
    vSun *= 1.0 - uClouds.w * clamp(osc(cloud.x + cloud.y * 0.6) * osc(cloud.y - cloud.x * 0.3) * 3.0 - 0.3, 0.0, 1.0);
#endif
    float inMap = (0.5 - max(abs(vShadow.x - 0.5), abs(vShadow.y - 0.5))) * 30.0; // fades out at the border of the shadow map, whose last texels would be repeated beyond it
    vec3 unshaded = vSun * mix(vec3(1.0), uShade.rgb * uShade.rgb, clamp(min((uShade.a - distance) * 0.2, inMap), 0.0, 1.0));
    vBase = albedo * mix(light, vec3(1.5), glow) + shine + unshaded;
    vSun -= unshaded;
    vFog = clamp((distance - uFog.x) / (uFog.y - uFog.x), 0.0, 1.0);
}
