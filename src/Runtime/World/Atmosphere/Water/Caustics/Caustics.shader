// Brightens what lies below a height with a texture that is tiled over world x and z.
shader "Brennik/Caustics"

property texture _Texture = black
property float _Strength = 1
property float _WaterHeight = 0

common
#include "fogopacity.glsl"
end

pass Caustics
    // Multiplying keeps the pattern as bright as the light on the ground, so that it fades in shadow and at night.
    blend targetcolor one zero one
    depthwrite off
    depthoffset -1 -1
    vertex
        out vec3 worldPosition;
        void main()
        {
            gl_Position = clipPosition();
            worldPosition = toWorld(position);
        }
    end
    fragment
        in vec3 worldPosition;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec3 pattern = texture(_Texture, worldPosition.xz * _Texture_ST.xy + _Texture_ST.zw).rgb;
            float strength = _Strength * clamp((_WaterHeight - worldPosition.y) * 3.0, 0.0, 1.0);
            target = vec4(pattern * strength * fogTransmittance(worldPosition), 0.0);
        }
    end
