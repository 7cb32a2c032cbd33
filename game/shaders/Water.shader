// A still pond that reflects the sky, the sun's glow and nearby lanterns.
shader "Court/Water"
queue opaque

property texture _Ripples = bump
property color _DeepColor = #0e1a24
property color _ShoreColor = #3a3450
property color _SkyColor = #5f68a0
property color _HorizonColor = #957592
property float _Height = 0.9

common
#include "lighting.glsl"
end

pass Forward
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
            vec2 uv = worldPosition.xz * 0.5;
            vec3 ripple = texture(_Ripples, uv + time.x * vec2(0.013, 0.007)).xyz + texture(_Ripples, uv.yx * 1.7 - time.x * vec2(0.011, 0.017)).xyz - 1.0;
            vec3 normal = normalize(vec3(ripple.x * _Height, 1.0, ripple.y * _Height));
            vec3 towardsView = normalize(viewPosition() - worldPosition);
            vec3 reflected = reflect(-towardsView, normal);

            float fresnel = 0.05 + 0.95 * pow(1.0 - max(dot(normal, towardsView), 0.0), 5.0);
            // Low reflection rays would hit walls and trees, higher ones the sky.
            vec3 sky = mix(_HorizonColor.rgb, _SkyColor.rgb, smoothstep(0.2, 0.7, reflected.y));
            sky = mix(_ShoreColor.rgb, sky, smoothstep(0.1, 0.3, reflected.y));
            vec3 light = mix(_DeepColor.rgb, sky, fresnel);

            InstanceData o = objects[objectId];
            for (uint i = 0u; i < o.lightCount; i++)
            {
                uint index = (i < 4u ? o.lights.x >> (i * 8u) : o.lights.y >> ((i - 4u) * 8u)) & 255u;
                vec3 toLight = _AdditionalLightsPosition[index].xyz - worldPosition;
                float distanceSquared = dot(toLight, toLight);
                float glint = pow(max(dot(reflected, toLight * inversesqrt(distanceSquared)), 0.0), 90.0);
                light += _AdditionalLightsColor[index].rgb * (glint * 0.35 + 0.03 * attenuation(distanceSquared, _AdditionalLightsAttenuation[index].x));
            }
            target = vec4(applyFog(light, worldPosition), 1.0);
        }
    end
