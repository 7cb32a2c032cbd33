// Blends a projector's texture over its receivers. A black colour makes the texture's alpha a shadow.
shader "Brennik/Projector"

property texture _ShadowTex = white
property color _MainColor = #ffffff
property float _Falloff = 0     // how far the projection fades out towards the far plane
property float _SrcBlend = 5
property float _DstBlend = 10

common
#include "fog.glsl"
end

pass Projector
    blend _SrcBlend _DstBlend zero one
    depthwrite off
    depthoffset -1 -1
    vertex
        uniform mat4 _ProjectionMatrix;
        out vec4 projected;
        out vec3 worldPosition;
        void main()
        {
            gl_Position = clipPosition();
            worldPosition = toWorld(position);
            projected = _ProjectionMatrix * vec4(worldPosition, 1.0);
        }
    end
    fragment
        in vec4 projected;
        in vec3 worldPosition;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec3 coordinates = vec3(projected.xy / projected.w, projected.z);
            vec4 color = texture(_ShadowTex, coordinates.xy) * _MainColor;
            if (coordinates != clamp(coordinates, 0.0, 1.0))
                discard;
            color.rgb = _DstBlend == 1.0 ? applyAdditiveFog(color.rgb, worldPosition) : applyFog(color.rgb, worldPosition);
            target = vec4(color.rgb, color.a * (1.0 - _Falloff * coordinates.z));
        }
    end
