layout(location = 0) in vec3 position;
layout(location = 4) in vec4 tags;
uniform mat4 uView;
uniform vec4 uBones[180];

void main() {
    vec4 at = vec4(position, 1.0);
    int bone = int(tags.x + 0.5) * 3;
    gl_Position = uView * vec4(dot(uBones[bone], at), dot(uBones[bone + 1], at), dot(uBones[bone + 2], at), 1.0);
}
