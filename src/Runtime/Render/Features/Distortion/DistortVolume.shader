// An invisible body that distorts what lies behind it, less so towards its silhouette.
shader "SrpEngine/DistortVolume"
queue transparent

common
#include "scene.glsl"
end

pass BaseOnly
    blend one one
    depthwrite off
    vertex
        out float facing;
        void main()
        {
            gl_Position = clipPosition();
            facing = dot(normalize(normalToWorld(normal)), normalize(viewPosition() - toWorld(position)));
        }
    end
    fragment
        in float facing;
        layout(location = 0) out vec4 target;
        void main() { target = vec4(smoothstep(0.1, 0.8, facing)); }
    end
