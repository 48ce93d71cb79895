uniform vec2 _Center;
vec2 pixel = max(abs(vec2(dFdx(uv.x), dFdy(uv.y))), vec2(0.00001));
float away = length((uv - _Center) / pixel) * pixel.x;
return vec4(tint.rgb, tint.a * smoothstep(0.12, 0.3, away));
