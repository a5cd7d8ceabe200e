layout(location = 0) in vec3 position;
layout(location = 4) in vec4 tags;
uniform mat4 uView;
#ifdef BONES
uniform vec4 uBones[180];
#endif

void main() {
    vec4 at = vec4(position, 1.0);
#ifdef BONES
    int bone = int(tags.x + 0.5) * 3;
    at.xyz = vec3(dot(uBones[bone], at), dot(uBones[bone + 1], at), dot(uBones[bone + 2], at));
#endif
    gl_Position = uView * at;
}
