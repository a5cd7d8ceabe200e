// Halves a picture that was drawn twice as large, so that figures have soft edges. Both are premultiplied.
in vec2 vAt;
uniform sampler2D uPicture;
out vec4 color;

void main() { color = texture(uPicture, vAt); } // the middle of each new pixel lies between four old ones
