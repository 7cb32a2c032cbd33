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

surface color
    define UNLIT
    cull _CullMode
    blend _SrcBlend _DstBlend
    depthwrite _ZWrite
    fragment
        void describeSurface(inout Surface s)
        {
            vec4 base = texture(_MainTex, s.uv * _MainTex_ST.xy + _MainTex_ST.zw) * _MainColor * s.vertexColor;
            s.color = base.rgb * _Strength;
            s.alpha = base.a;
            s.isAdditive = _DstBlend == 1.0;
        }
    end
