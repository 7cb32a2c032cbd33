// Ground meshes painted with four tiled layers, whose weights are the channels of a control map.
shader "QZSRP/Standard/QZVelt_Pbr"
queue opaque

property texture _Control = red
property texture _Splat0 = white
property texture _Splat1 = white
property texture _Splat2 = white
property texture _Splat3 = white
property vector _SplatSmoothness = 0.1 0.1 0.1 0.1
property color _MainColor = #ffffff     // under ENABLE_MAIN_COLOR
property color _TintColor = #ffffff     // under ENABLE_TINT_COLOR

common
#include "map.glsl"
end

surface
    vertex
        void modifyVertex(inout Vertex v) { v.color = mapTint(); }
    end
    fragment
        vec3 sampleLayer(sampler2D layer, vec4 scaleOffset, vec2 uv) { return texture(layer, uv * scaleOffset.xy + scaleOffset.zw).rgb; }

        void describeSurface(inout Surface s)
        {
            // The fourth layer takes what the others leave, so the control map needs no alpha channel.
            vec3 painted = texture(_Control, s.uv).rgb;
            float total = painted.r + painted.g + painted.b;
            vec4 weights = vec4(painted / max(total, 1.0), max(1.0 - total, 0.0));
            mat4x3 layers = mat4x3(sampleLayer(_Splat0, _Splat0_ST, s.uv), sampleLayer(_Splat1, _Splat1_ST, s.uv),
                sampleLayer(_Splat2, _Splat2_ST, s.uv), sampleLayer(_Splat3, _Splat3_ST, s.uv));
            s.color = layers * weights * s.vertexColor.rgb;
            s.smoothness = dot(weights, _SplatSmoothness);
        }
    end
