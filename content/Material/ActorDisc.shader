uniform sampler2D _HeroIcon;
// a rim in the league's colour around the hero's head
vec2 place = (uv - 0.5) / 0.8 + 0.5;
vec4 head = texture(_HeroIcon, place);
float inside = step(length(place - 0.5), 0.48) * head.a;
return vec4(mix(texel.rgb * tint.rgb, head.rgb / max(head.a, 0.001), inside), texel.a * tint.a);
