// Casts the shadow of a scene renderer: its cut-outs and its sway, nothing else.
shader "SrpEngine/ShadowProxy"
queue opaque

property texture _MainTex = white
property color _MainColor = #ffffff
property float _Cutoff = 0.5
property float _Sway = 0.05
property float _CullMode = 2

surface shadow
    cull _CullMode
    vertex
        void modifyVertex(inout Vertex v)
        {
            v.uv = v.uv * _MainTex_ST.xy + _MainTex_ST.zw;
        #ifdef ENABLE_VERT_ANIM_GRASS_WAVE
            v.position += windSway(v.position, _Sway * max(position.y, 0.0));
        #endif
        }
    end
    fragment
        void describeSurface(inout Surface s) { alphaTest(texture(_MainTex, s.uv).a * _MainColor.a, _Cutoff); }
    end
