// Additive sprites over everything. They lie at the light's depth, which may be beyond the far plane.
shader "SrpEngine/LensFlare"

property texture _BaseMap = black

common
#include "scene.glsl"
end

pass Forward
    cull off
    blend sourcealpha one zero one
    depthtest off
    depthwrite off
    vertex
        out vec2 uv;
        out vec4 tint;
        void main()
        {
            gl_Position = clipPosition() * vec4(1.0, 1.0, 0.0, 1.0);
            uv = uv0.xy;
            tint = color;
        }
    end
    fragment
        in vec2 uv;
        in vec4 tint;
        layout(location = 0) out vec4 target;
        void main() { target = texture(_BaseMap, uv) * tint; }
    end
