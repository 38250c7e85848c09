in vec2 v_uv;
in vec4 v_color;
uniform sampler2D u_texture;
out vec4 o_color;
void main() {
#ifdef ALPHA_ONLY
    o_color = v_color * texture(u_texture, v_uv).a;
#else
    o_color = v_color * texture(u_texture, v_uv);
#endif
#ifdef MASK
    if (o_color.a < 0.5) discard;
#endif
}
