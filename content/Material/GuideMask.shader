uniform vec4 _Center;
uniform float _Width;
uniform float _Height;
uniform float _Power;
vec2 pixels = 1.0 / max(abs(vec2(dFdx(uv.x), dFdy(uv.y))), vec2(0.00001));
vec2 place = (uv - 0.5) * pixels / min(pixels.x / 1080.0, pixels.y / 1920.0);
vec2 beyond = abs(place - _Center.xy) - vec2(_Width, _Height) * 0.5;
return vec4(tint.rgb, tint.a * smoothstep(-4.0 * _Power - 0.5, 0.5, max(beyond.x, beyond.y)));
