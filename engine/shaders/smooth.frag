// Smooths edges of the finished picture: five brightnesses from two gathers, then a blur along the edge.
// The loop runs once or not at all, because software GL skips loops but runs both sides of an if.
#extension GL_ARB_gpu_shader5 : enable
in vec2 vAt;
uniform sampler2D uPicture;
uniform float uLeastContrast;
out vec4 color;

void main() {
    vec2 px = 1.0 / vec2(textureSize(uPicture, 0)), uv = vAt;
    vec3 c = texture(uPicture, uv).rgb;
    vec4 a = textureGather(uPicture, uv - px * 0.5, 3), b = textureGather(uPicture, uv + px * 0.5, 3);
    float lo = min(min(min(a.x, a.z), min(b.x, b.z)), a.y), hi = max(max(max(a.x, a.z), max(b.x, b.z)), a.y);
    for (int i = hi - lo > uLeastContrast ? 0 : 1; i < 1; i++) {
        vec2 g = vec2(b.z - a.x, b.x - a.z), d = vec2(-g.y, g.x);
        d = clamp(d / (min(abs(d.x), abs(d.y)) + 0.03), -3.0, 3.0) * px;
        vec4 m = 0.5 * (texture(uPicture, uv - d * 0.2) + texture(uPicture, uv + d * 0.2));
        vec4 w = 0.5 * m + 0.25 * (texture(uPicture, uv - d * 0.6) + texture(uPicture, uv + d * 0.6));
        c = w.a < lo || w.a > hi ? m.rgb : w.rgb;
    }
    color = vec4(c, 1.0);
}
