// Sprites, lines and overlays: the colour and the texture without any light.
layout(location = 0) in vec3 position;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 tags;      // bone, tint
layout(location = 5) in vec3 marks;     // halo, pattern, clear
layout(location = 6) in vec2 uv;
uniform mat4 uView;
uniform vec4 uBones[180], uTints[32], uColor, uMapPlaces[2];
out vec4 vColor;
out vec2 vUv;

void main() {
    vec4 at = vec4(position, 1.0);
    int bone = int(tags.x + 0.5) * 3;
    gl_Position = uView * vec4(dot(uBones[bone], at), dot(uBones[bone + 1], at), dot(uBones[bone + 2], at), 1.0);
    vColor = vec4(color.rgb * uTints[int(tags.y + 0.5)].rgb, 1.0 - marks.z / 255.0) * uColor;
    vUv = uv * uMapPlaces[0].xy + uMapPlaces[0].zw;
}
