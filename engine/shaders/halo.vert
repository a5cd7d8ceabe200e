// A square around a lamp. It always faces the camera, slightly in front of the object that the lamp is attached to.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;                // the corner of the square, as signs
layout(location = 3) in vec4 color;
layout(location = 5) in float halo;
uniform mat4 uView;
uniform vec3 uEye, uRight, uUp;
uniform vec4 uBones[3];                            // three rows of a matrix
uniform float uLamps;
out vec3 vColor;
out vec2 vCorner;

void main() {
    vec4 at = vec4(position, 1.0);
    vec3 lamp = vec3(dot(uBones[0], at), dot(uBones[1], at), dot(uBones[2], at));
    float size = halo / 16.0;
    vec3 p = lamp + normalize(uEye - lamp) * (0.3 + size * 0.35);
    gl_Position = uView * vec4(p + (uRight * sign(normal.x) + uUp * sign(normal.y)) * size * 0.45, 1.0);
    vColor = color.rgb * 0.42 * uLamps;
    vCorner = sign(normal.xy);
}
