// A character's face: it skins and animates itself from a bone texture, and has lips and eyebrows painted on.
shader "QZSRP/Standard/QZRole_Face"
queue opaque

include "role.directives"
property texture _DyeMaskTex = black
property float _Smoothness = 0.3

// Both layers have the face's texture coordinates. The eyebrows multiply the skin, so white changes nothing; the lips are a mask for
// their colour, so black changes nothing. Alpha weakens both.
property texture _SkinEyeBrow = white
property texture _SkinLips = black
property color _LipsColor = #ffffff

property texture _BoneTex = gray
property vector _BoneTexSize = 1 1 0 0
property int _BoneCount = 1
property int _FrameLength = 1
property float _FrameRate = 0
property float _AnimTimeOffset = 0

common
#include "role.glsl"
#include "faceskinning.glsl"
end

surface
    include "actorsurface.directives"
    vertex
        void modifyVertex(inout Vertex v)
        {
            skinFace(v);
            describeRoleVertex(v);
        }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            describeRole(s);
            vec4 lips = texture(_SkinLips, s.uv);
            vec4 brow = texture(_SkinEyeBrow, s.uv);
            float lipCoverage = max(lips.r, max(lips.g, lips.b)) * lips.a * _LipsColor.a;
            s.color = mix(s.color, _LipsColor.rgb * s.vertexColor.rgb, lipCoverage) * mix(vec3(1.0), brow.rgb, brow.a);
            s.smoothness = mix(_Smoothness, 0.6, lipCoverage);
        }

        void modifyColor(Surface s, inout vec4 color) { color.rgb = applyPostEffects(s, color.rgb); }
    end
