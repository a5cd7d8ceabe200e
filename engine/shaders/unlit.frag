in vec4 vColor;
in vec2 vUv;
uniform sampler2D uMap;                 // premultiplied
uniform vec4 uMapUse;                   // x: 1 if there is a map
out vec4 color;

void main() {
    vec4 map = mix(vec4(1.0), texture(uMap, vUv), uMapUse.x);
    color = vColor * vec4(map.rgb / max(map.a, 0.004), map.a);
}
