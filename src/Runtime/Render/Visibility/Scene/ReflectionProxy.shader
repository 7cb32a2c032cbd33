// A scene renderer as planar reflections show it: its texture and colour under diffuse light.
shader "SrpEngine/ReflectionProxy"
queue opaque

property texture _MainTex = white
property color _MainColor = #ffffff
property float _Cutoff = 0.5
property float _CullMode = 2

surface color
    define DIFFUSE_ONLY
    cull _CullMode
    vertex
        void modifyVertex(inout Vertex v)
        {
            v.uv = v.uv * _MainTex_ST.xy + _MainTex_ST.zw;
            v.color = vec4(v.color.rgb, 1.0) * _MainColor;
        }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            vec4 base = texture(_MainTex, s.uv) * s.vertexColor;
            alphaTest(base.a, _Cutoff);
            s.color = base.rgb;
        }
    end
