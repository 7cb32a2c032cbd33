// Slowly turning clouds whose density is the texture's red channel, brighter on the side of the light.
shader "Brennik/CloudDome"
queue transparent -10

property texture _MainTex = black

common
#include "skydome.glsl"
#include "daynight.glsl"
CONSTANT vec3 tint, lightColor;
CONSTANT vec2 turn, lightOffset;
end

pass DefaultUnlit
    cull off
    depthwrite off
    blend sourcealpha oneminussourcealpha
    keywords LIGHT_COLOR
    vertex
        uniform vec4 _SkyColor, _LightColor, _LightDir;
        uniform float _Rotation, _LightStep, _LightStrength;
        uniform int _TexTiling;
        void main()
        {
            skyVertex(position);
            float angle = radians(_Rotation);
            turn = vec2(cos(angle), sin(angle)) * 0.12 * float(_TexTiling);
            tint = _SkyColor.rgb * dayNightTint();
            lightColor = _LightColor.rgb * _LightStrength * dayNightTint();
            lightOffset = _LightDir.xz * _LightStep * 50.0;
        }
    end
    fragment
        uniform float _AlphaSaturation;
        float densityAt(vec2 plane) { return textureLod(_MainTex, mat2(turn.x, turn.y, -turn.y, turn.x) * plane, 0.0).r; }
        void main()
        {
            vec3 d = normalize(direction);
            vec2 plane = d.xz / (max(d.y, 0.0) + 0.2);
            float density = densityAt(plane);
            vec3 color = tint * (1.5 - density * 1.2);
        #ifdef LIGHT_COLOR
            color += lightColor * clamp(0.3 + 10.0 * (density - densityAt(plane + lightOffset)), 0.0, 1.0);
        #endif
            target = vec4(color, smoothstep(0.0, 1.0, (density - 0.5) * 4.0 * _AlphaSaturation) * smoothstep(0.0, 0.15, d.y));
        }
    end
