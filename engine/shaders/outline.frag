flat in vec3 vColor;
uniform float uSolid;
out vec4 color;
void main() { color = vec4(vColor, max(dot(vColor, vec3(0.3, 0.6, 0.1)), uSolid)); }
