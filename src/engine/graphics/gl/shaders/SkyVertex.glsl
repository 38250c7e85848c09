uniform vec3 u_right, u_up, u_forward;
out vec3 v_way;
out vec3 v_open;  // the sky without haze, and the fog before it; both change slowly across the picture
out vec3 v_fog;
const int Columns = 48, Rows = 27;
void main() {
    vec2 corner = vec2(gl_VertexID % (Columns + 1), gl_VertexID / (Columns + 1)) / vec2(Columns, Rows) * 2.0 - 1.0;
    v_way = u_forward + u_right * corner.x + u_up * corner.y;
    vec3 way = normalize(v_way);
    v_open = OpenSky(way.y);
    v_fog = FogTowards(way);
    gl_Position = vec4(corner, 1.0, 1.0);
}
