uniform vec4 _Center;
// a lantern's light, with a soft edge
float far = distance(uv, _Center.xy);
return vec4(0.02, 0.03, 0.10, 0.82 * smoothstep(0.06, 0.15, far) * tint.a);
