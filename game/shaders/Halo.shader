// The additive halo of a lantern, a billboard whose radius is the object's scale.
shader "Court/Halo"
queue transparent

property color _MainColor = #ffb060
property float _Strength = 0.3

common
#include "scene.glsl"
end

pass DefaultUnlit
    cull off
    blend one one zero one
    depthwrite off
    vertex
        out vec2 corner;
        void main()
        {
            objectId = objectIndex;
            corner = uv0.xy * 2.0 - 1.0;
            vec3 center = toWorld(vec3(0.0));
            float radius = length(vectorToWorld(vec3(1.0, 0.0, 0.0)));
            vec4 viewSpace = view * vec4(center, 1.0);
            // Moved towards the camera, so that the halo covers the lantern too.
            viewSpace.xyz *= 1.0 - min(0.35 / length(viewSpace.xyz), 0.5);
            gl_Position = projection * (viewSpace + vec4(corner * radius, 0.0, 0.0));
        }
    end
    fragment
        in vec2 corner;
        layout(location = 0) out vec4 target;
        void main()
        {
            float fromCenter = length(corner);
            float light = pow(max(1.0 - fromCenter, 0.0), 2.5);
            target = vec4(_MainColor.rgb * (light * _Strength), 0.0);
        }
    end
