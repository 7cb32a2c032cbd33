// A still pond that reflects the sky, the sun's glow and nearby lanterns.
shader "Court/Water"
queue opaque

property texture _Ripples = bump
property color _DeepColor = #0e1a24
property color _ShoreColor = #3a3450
property color _SkyColor = #5f68a0
property color _HorizonColor = #957592
property float _Height = 0.9

surface color depth
    define UNLIT
    fragment
        void describeSurface(inout Surface s)
        {
            vec2 uv = s.position.xz * 0.5;
            vec3 ripple = texture(_Ripples, uv + time.x * vec2(0.013, 0.007)).xyz + texture(_Ripples, uv.yx * 1.7 - time.x * vec2(0.011, 0.017)).xyz - 1.0;
            s.normal = normalize(vec3(ripple.x * _Height, 1.0, ripple.y * _Height));
            vec3 reflected = reflect(-s.view, s.normal);

            float fresnel = 0.05 + 0.95 * pow(1.0 - max(dot(s.normal, s.view), 0.0), 5.0);
            // Low reflection rays would hit walls and trees, higher ones the sky.
            vec3 sky = mix(_HorizonColor.rgb, _SkyColor.rgb, smoothstep(0.2, 0.7, reflected.y));
            sky = mix(_ShoreColor.rgb, sky, smoothstep(0.1, 0.3, reflected.y));
            s.color = mix(_DeepColor.rgb, sky, fresnel) * dayNightTint();

            for (uint i = 0u; i < s.lights.count; i++)
            {
                Light light = additionalLight(s, i);
                float glint = pow(max(dot(reflected, light.direction), 0.0), 90.0);
                s.emission += light.color * (glint * 0.35 + 0.03 * light.attenuation);
            }
        }
    end
