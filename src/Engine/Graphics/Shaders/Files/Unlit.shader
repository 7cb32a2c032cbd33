// Surfaces that ignore lighting: signs, glows, particles.
shader "Brennik/Unlit"
queue transparent

property texture _MainTex = white
property color _MainColor = #ffffff
property float _Strength = 1
property float _SrcBlend = 5
property float _DstBlend = 10
property float _ZWrite = 0
property float _CullMode = 0

common
#include "fog.glsl"
end

pass DefaultUnlit
    cull _CullMode
    blend _SrcBlend _DstBlend one oneminussourcealpha
    depthwrite _ZWrite
    vertex
        out vec2 uv;
        out vec4 tint;
        out vec3 worldPosition;
        void main()
        {
            gl_Position = clipPosition();
            worldPosition = toWorld(position);
            uv = uv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
            tint = color;
        }
    end
    fragment
        in vec2 uv;
        in vec4 tint;
        in vec3 worldPosition;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec4 c = texture(_MainTex, uv) * _MainColor * tint;
            target = vec4(applyFog(c.rgb * _Strength, worldPosition), c.a);
        }
    end
