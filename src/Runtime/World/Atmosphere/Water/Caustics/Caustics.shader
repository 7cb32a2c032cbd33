// Brightens what lies below a height with a texture that is tiled over world x and z.
shader "Brennik/Caustics"

property texture _Texture = black
property float _Strength = 1
property float _WaterHeight = 0

common
#include "scene.glsl"
end

pass Caustics
    // Multiplying keeps the pattern as bright as the light on the ground, so that it fades in shadow and at night.
    blend targetcolor one zero one
    depthwrite off
    depthoffset -1 -1
    vertex
        out vec3 pattern;   // uv, and the depth below the surface
        void main()
        {
            gl_Position = clipPosition();
            vec3 world = toWorld(position);
            pattern = vec3(world.xz * _Texture_ST.xy + _Texture_ST.zw, _WaterHeight - world.y);
        }
    end
    fragment
        in vec3 pattern;
        layout(location = 0) out vec4 target;
        void main() { target = vec4(texture(_Texture, pattern.xy).rgb * _Strength * clamp(pattern.z * 3.0, 0.0, 1.0), 0.0); }
    end
