// Enlarges the mesh along its smooth normals. Only back faces are drawn, so what is visible around the model is the outline.
layout(location = 0) in vec3 position;
layout(location = 2) in vec3 extra;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 tags;
uniform mat4 uView;
uniform vec4 uBones[180], uTints[32], uOutline;     // uOutline: its colour, and how much of it replaces a dark shade of the model's own colour
uniform float uWidth, uPush;
flat out vec3 vColor;

void main() {
    int bone = int(tags.x + 0.5) * 3;
    vec4 at = vec4(position + extra * uWidth, 1.0);
    gl_Position = uView * vec4(dot(uBones[bone], at), dot(uBones[bone + 1], at), dot(uBones[bone + 2], at), 1.0);
    gl_Position.z += uPush / gl_Position.w;         // slightly further away, so that it is not visible through seams
    vec3 paint = color.rgb * uTints[int(tags.y + 0.5)].rgb;
    vColor = mix(paint * vec3(0.36, 0.26, 0.34) + vec3(0.05, 0.03, 0.07), uOutline.rgb, uOutline.a);
}
