in vec3 v_way, v_open, v_fog;
out vec4 o_color;
uniform sampler2D u_clouds;   // r: shape, gb: how it falls off along x and z
uniform vec4 u_cloudColor;    // a: how much of the sky they cover
uniform vec4 u_cloudPlace;    // xy: drift, z: which lightning, 0 to 1
uniform vec4 u_lightning;     // rgb
uniform vec4 u_seaFloor;      // a: how far the water is below
#ifdef PICTURE
uniform sampler2D u_top, u_bottom;
uniform vec4 u_pictures;      // x: 1 a panorama, 0 two halves
#endif

// A jagged line from the clouds down to the horizon, somewhere in the storm.
float Bolt(vec3 way) {
    float which = u_cloudPlace.z;
    float kinks = textureLod(u_clouds, vec2(which * 7.0, way.y * 1.1), 0.0).r * 0.75 +
                  textureLod(u_clouds, vec2(which * 3.0, way.y * 6.0), 0.0).r * 0.25;
    float aside = abs(dot(way.xz, vec2(-flashWay.z, flashWay.x)) + (which - 0.5) * 0.7 + (kinks - 0.5) * 0.13);
    float line = 1.12 - smoothstep(0.001, 0.003, aside) - 0.12 * smoothstep(0.0, 0.03, aside);
    return line * (1.0 - smoothstep(0.26, 0.38, way.y)) * step(0.0, dot(way, flashWay.xyz));
}

void main() {
    vec3 way = normalize(v_way);
#ifdef PICTURE
    vec3 sky;
    if (u_pictures.x > 0.5) {
        sky = texture(u_top, vec2(atan(way.x, way.z) * 0.15915 + 0.5, acos(way.y) * 0.31831)).rgb;
    } else {
        vec2 place = way.xz / (1.0 + abs(way.y)) * 0.5 + 0.5;
        sky = way.y >= 0.0 ? texture(u_top, place).rgb : texture(u_bottom, place).rgb;
    }
    sky *= sky;
#else
    vec3 sky = v_open;
#endif
    sky = mix(sky, v_fog, HazeBefore(way.y));
    float sun = max(dot(way, sunWay.xyz), 0.0);
    float halo = sun * sun;
    halo *= halo;
    halo *= halo;
    float near = halo * halo * halo * halo;
    sky = Brighten(sky, sunColor.rgb * (0.1 * halo + 0.3 * near * near) * smoothstep(-0.02, 0.1, way.y));
    vec3 disc = sunColor.rgb * (smoothstep(0.99980, 0.99990, sun) * 4.0);

#ifndef PICTURE
    if (way.y > 0.01 && u_cloudColor.a > 0.0) {
        vec2 place = way.xz / (way.y + 0.18);
        vec3 form = texture(u_clouds, place * 0.09 + u_cloudPlace.xy).rgb;
        float lit = dot(form.gb - 0.5, sunWay.xz);
        float shape = form.r * 0.7 + texture(u_clouds, place * 0.43 + u_cloudPlace.xy * 2.0).r * 0.3;
        float edge = 0.92 - u_cloudColor.a * 0.9;
        float cover = smoothstep(edge, edge + 0.22, shape);
        cover *= smoothstep(0.01, 0.22, way.y);
        disc *= (1.0 - cover) * (1.0 - cover);  // behind a closed cover the sun is but a glow
        cover *= 0.92;
        float relief = clamp(0.84 + lit * 0.9, 0.55, 1.0);
        vec3 cloud = u_cloudColor.rgb * relief + sunColor.rgb * (0.15 * halo * (1.0 - cover * 0.6) + 0.1 * near);
        sky = mix(sky, cloud, cover);
    }
#endif
    sky += disc * smoothstep(-0.01, 0.01, way.y);
#ifdef LIGHTNING
    vec3 flash = u_lightning.rgb + flashColor.rgb * pow(max(dot(way, flashWay.xyz), 0.0001), flashWay.w);
    sky += flash * smoothstep(0.0, 0.14, way.y) + Bolt(way) * flashColor.a * 2.0 * smoothstep(0.0, 0.03, way.y);
#endif
    if (u_seaFloor.a > 0.0 && way.y < 0.0) sky = v_fog;  // past the sea's edge
    o_color = vec4(sqrt(sky), 1.0);
}
