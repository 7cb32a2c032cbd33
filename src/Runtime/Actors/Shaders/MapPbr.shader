// Scenery with metallic-smoothness shading.
shader "QZSRP/Standard/QZMap_Pbr"
queue opaque

property texture _MainTex = white
property color _MainColor = #ffffff     // under ENABLE_MAIN_COLOR
property color _TintColor = #ffffff     // under ENABLE_TINT_COLOR
property float _Cutoff = 0.5
property texture _BumpMap = bump
property float _BumpScale = 1
property float _CullMode = 2
property float _Metallic = 0
property float _Smoothness = 0.3
property texture _MetallicGlossMap = white      // under ENABLE_METALLIC_MAP, red scales the metallic value and alpha the smoothness

common
#include "texturedmap.glsl"
end

surface
    cull _CullMode
    keywords ENABLE_METALLIC_MAP
    vertex
        void modifyVertex(inout Vertex v) { describeMapVertex(v); }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            describeMap(s);
            s.metallic = _Metallic;
            s.smoothness = _Smoothness;
        #ifdef ENABLE_METALLIC_MAP
            vec4 finish = texture(_MetallicGlossMap, s.uv);
            s.metallic *= finish.r;
            s.smoothness *= finish.a;
        #endif
        }
    end
