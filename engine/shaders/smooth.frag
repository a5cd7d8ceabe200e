// Antialiasing: finds edges from the brightness of five pixels (two gathers), then blurs along the edge.
// Pixels without an edge are not skipped, because with software OpenGL, branches cost more than they save.
// The window's image has its brightness in the alpha. An image with a real alpha (CUT_OUT) uses a mix of green and alpha instead.
#extension GL_ARB_gpu_shader5 : enable
in vec2 vAt;
uniform sampler2D uPicture;
uniform float uLeastContrast;
out vec4 color;

#ifdef CUT_OUT
vec4 around(vec2 uv) { return 0.7 * textureGather(uPicture, uv, 1) + 0.3 * textureGather(uPicture, uv, 3); }
float brightness(vec4 c) { return 0.7 * c.g + 0.3 * c.a; }
#else
vec4 around(vec2 uv) { return textureGather(uPicture, uv, 3); }
float brightness(vec4 c) { return c.a; }
#endif

void main() {
    vec2 px = 1.0 / vec2(textureSize(uPicture, 0)), uv = vAt;
    vec4 a = around(uv - px * 0.5), b = around(uv + px * 0.5);
    float lo = min(min(min(a.x, a.z), min(b.x, b.z)), a.y), hi = max(max(max(a.x, a.z), max(b.x, b.z)), a.y);
    vec2 g = vec2(b.z - a.x, b.x - a.z), d = vec2(-g.y, g.x);
    d = clamp(d / (min(abs(d.x), abs(d.y)) + 0.03), -3.0, 3.0) * px * step(uLeastContrast, hi - lo);
    vec4 m = 0.5 * (texture(uPicture, uv - d * 0.2) + texture(uPicture, uv + d * 0.2));
    vec4 w = 0.5 * m + 0.25 * (texture(uPicture, uv - d * 0.6) + texture(uPicture, uv + d * 0.6));
    color = brightness(w) < lo || brightness(w) > hi ? m : w;
#ifndef CUT_OUT
    color.a = 1.0;
#endif
}
