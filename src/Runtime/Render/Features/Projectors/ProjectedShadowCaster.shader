// Marks a caster's silhouette in a projected shadow's texture.
shader "SrpEngine/ProjectedShadowCaster"

common
#include "scene.glsl"
end

pass Forward
    cull off
    vertex
        void main() { gl_Position = clipPosition(); }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main() { target = vec4(1.0); }
    end
