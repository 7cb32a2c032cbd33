// An eye, whose texture coordinates have the iris at their centre. The texture is the iris, drawn edge to edge.
shader "QZSRP/Standard/QZRole_Eye"
queue opaque

include "role.directives"
property texture _DyeMaskTex = black
property color _Color = #5a3a22         // tints the iris
property float _EyeScale = 1            // at 1 the iris is half as wide as the eye's texture space
property float _EyeOffsetX = 0
property float _EyeOffsetY = 0
property float _EyePupilScale = 1       // at 1 the pupil is 0.4 times as wide as the iris

common
#include "role.glsl"
end

surface
    include "actorsurface.directives"
    vertex
        void modifyVertex(inout Vertex v) { describeRoleVertex(v); }
    end
    fragment
        const float IRIS_RADIUS = 0.25;
        const float PUPIL_RADIUS = 0.4;
        const vec3 SCLERA = vec3(0.85, 0.83, 0.8);

        float disc(float radius, float r) { return clamp((radius - r) / max(fwidth(r), 1e-4) + 0.5, 0.0, 1.0); }

        void describeSurface(inout Surface s)
        {
            describeRole(s);
            vec2 point = (s.uv - 0.5 - vec2(_EyeOffsetX, _EyeOffsetY)) / (IRIS_RADIUS * max(_EyeScale, 1e-3));
            float r = length(point);
            vec3 iris = sampleMainTexture(point * 0.5 + 0.5).rgb * _Color.rgb;

            // The dark rim is the limbal ring.
            iris *= mix(1.0, 0.35, smoothstep(0.75, 1.0, r)) * mix(1.0, 0.02, disc(PUPIL_RADIUS * _EyePupilScale, r));
            s.color = mix(SCLERA, iris, disc(1.0, r)) * s.vertexColor.rgb;
            s.smoothness = 0.85;
        }

        void modifyColor(Surface s, inout vec4 color) { color.rgb = applyPostEffects(s, color.rgb); }
    end
