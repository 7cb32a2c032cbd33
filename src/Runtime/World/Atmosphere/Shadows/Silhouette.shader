// A replacement shader that draws opaque and cut-out objects as black shapes with full alpha.
shader "Brennik/Silhouette"

property texture _MainTex = white
property float _Cutoff = 0.5

common
#include "scene.glsl"
end

technique 100
tag RenderType Opaque
pass Forward
    vertex
        void main() { gl_Position = clipPosition(); }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main() { target = vec4(0.0, 0.0, 0.0, 1.0); }
    end

technique 100
tag RenderType TransparentCutout
pass Forward
    cull off
    vertex
        out vec2 uv;
        void main()
        {
            gl_Position = clipPosition();
            uv = uv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
        }
    end
    fragment
        in vec2 uv;
        layout(location = 0) out vec4 target;
        void main()
        {
            if (texture(_MainTex, uv).a < _Cutoff)
                discard;
            target = vec4(0.0, 0.0, 0.0, 1.0);
        }
    end
