in vec3 vColor;
in vec2 vCorner;
out vec4 color;
void main() { color = vec4(vColor * max(1.0 - length(vCorner), 0.0), 0.0); }
