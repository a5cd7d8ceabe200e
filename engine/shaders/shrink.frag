// Supersampling: scales an image down to half its size, which smooths the edges. The alpha is premultiplied.
in vec2 vAt;
uniform sampler2D uPicture;
out vec4 color;

void main() { color = texture(uPicture, vAt); } // each new pixel is centred between four old ones, so linear filtering averages them
