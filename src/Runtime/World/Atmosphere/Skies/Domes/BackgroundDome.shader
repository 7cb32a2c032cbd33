// A panorama on a dome, which the day/night clock can tint.
shader "Brennik/BackgroundDome"
queue background

property texture _MainTex = white

common
#include "skydome.glsl"
#include "daynight.glsl"
VARYING vec2 uv;
CONSTANT vec3 tint;
end

pass Sky
    cull off
    depthwrite off
    vertex
        void main()
        {
            skyVertex(position);
            uv = uv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
            tint = dayNightTint();
        }
    end
    fragment
        void main() { target = vec4(texture(_MainTex, uv).rgb * tint, 1.0); }
    end
