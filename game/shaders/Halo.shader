// The shine around a lantern. It turns towards the viewer by itself; the object's scale is its radius.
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
            vec3 middle = toWorld(vec3(0.0));
            float radius = length(vectorToWorld(vec3(1.0, 0.0, 0.0)));
            vec4 place = view * vec4(middle, 1.0);
            // A little nearer than the lantern, so that the lantern itself shines too.
            place.xyz *= 1.0 - min(0.35 / length(place.xyz), 0.5);
            gl_Position = projection * (place + vec4(corner * radius, 0.0, 0.0));
        }
    end
    fragment
        in vec2 corner;
        layout(location = 0) out vec4 target;
        void main()
        {
            float away = length(corner);
            float light = pow(max(1.0 - away, 0.0), 2.5);
            target = vec4(_MainColor.rgb * (light * _Strength), 0.0);
        }
    end
