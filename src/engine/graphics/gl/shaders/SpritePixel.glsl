in vec2 v_uv;
in vec4 v_color;
uniform sampler2D u_shapes;  // already multiplied by its alpha
out vec4 o_color;
void main() {
    o_color = texture(u_shapes, v_uv) * v_color;
}
