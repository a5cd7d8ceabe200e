// Halves a picture that was drawn twice as large, so that cut-out figures have soft edges. The result is premultiplied.
in vec2 vAt;
uniform sampler2D uPicture;
out vec4 color;

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy) * 2;
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 4; i++) {
        vec4 c = texelFetch(uPicture, at + ivec2(i & 1, i >> 1), 0);
        sum += vec4(c.rgb * c.a, c.a);
    }
    color = sum * 0.25;
}
