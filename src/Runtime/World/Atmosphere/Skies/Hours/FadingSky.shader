// A tinted panorama on a dome, which fades into the camera's background.
shader "Brennik/FadingSky"
queue background

property texture _MainTex = white
property color _Color = #ffffff
property float _Transparency = 1        // 0 is invisible

common
#include "skydome.glsl"
VARYING vec2 uv;
end

pass Sky
    cull off
    depthwrite off
    blend sourcealpha oneminussourcealpha
    vertex
        void main()
        {
            skyVertex(position);
            uv = uv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
        }
    end
    fragment
        void main() { target = vec4(texture(_MainTex, uv).rgb * _Color.rgb, min(_Transparency, 1.0)); }
    end
