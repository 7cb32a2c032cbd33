// Characters with metallic-smoothness shading.
shader "QZSRP/Standard/QZRole_Pbr"
queue opaque

include "role.directives"
property texture _DyeMaskTex = red
property float _Metallic = 0
property float _Smoothness = 0.3
property texture _MetallicGlossMap = white      // under ENABLE_METALLIC_MAP, red scales the metallic value and alpha the smoothness

common
#include "role.glsl"
end

surface
    include "actorsurface.directives"
    keywords ENABLE_METALLIC_MAP
    vertex
        void modifyVertex(inout Vertex v) { describeRoleVertex(v); }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            describeRole(s);
            s.metallic = _Metallic;
            s.smoothness = _Smoothness;
        #ifdef ENABLE_METALLIC_MAP
            vec4 finish = texture(_MetallicGlossMap, s.uv);
            s.metallic *= finish.r;
            s.smoothness *= finish.a;
        #endif
        }

        void modifyColor(Surface s, inout vec4 color) { color.rgb = applyPostEffects(s, color.rgb); }
    end
