// Darkens a projector's receivers where its shadow texture is set, less so towards the far plane.
shader "SrpEngine/ProjectedShadow"

property float _Strength = 0.7

common
#include "fog.glsl"
end

pass Forward
    blend sourcealpha oneminussourcealpha zero one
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
        uniform sampler2D _ProjectionShadowTexture;
        in vec4 projected;
        in vec3 worldPosition;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec3 at = vec3(projected.xy / projected.w, projected.z);
            float shadow = at == clamp(at, 0.0, 1.0) ? textureLod(_ProjectionShadowTexture, at.xy, 0.0).r : 0.0;
            target = vec4(applyFog(vec3(0.0), worldPosition), shadow * _Strength * clamp(4.0 - 4.0 * at.z, 0.0, 1.0));
        }
    end
