// Darkens a projector's receivers where its shadow texture is set, less so towards the far plane.
shader "SrpEngine/ProjectedShadow"

property float _Strength = 0.7

common
#include "scene.glsl"
end

pass Forward
    blend zero oneminussourcealpha zero one
    depthwrite off
    depthoffset -1 -1
    vertex
        uniform mat4 _ProjectionMatrix;
        out vec4 projected;
        void main()
        {
            gl_Position = clipPosition();
            projected = _ProjectionMatrix * vec4(toWorld(position), 1.0);
        }
    end
    fragment
        uniform sampler2D _ProjectionShadowTexture;
        in vec4 projected;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec3 at = vec3(projected.xy / projected.w, projected.z);
            float shadow = at == clamp(at, 0.0, 1.0) ? textureLod(_ProjectionShadowTexture, at.xy, 0.0).r : 0.0;
            target = vec4(0.0, 0.0, 0.0, shadow * _Strength * clamp(4.0 - 4.0 * at.z, 0.0, 1.0));
        }
    end
