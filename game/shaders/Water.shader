// A still pond that mirrors the sky, nearby lanterns and, from an image of its surroundings, what stands around it.
shader "Court/Water"
queue opaque

property texture _Ripples = bump
property texture _Mirror = black    // the surroundings, seen from the middle of the water, on an upright cylinder; transparent where there is sky
property vector _Cylinder = 0 0 1 1 // its middle (x, z), radius and height, in metres
property color _DeepColor = #0e1a24
property color _SkyColor = #5f68a0
property color _HorizonColor = #957592
property float _Height = 0.35

surface color depth
    define UNLIT
    fragment
        // What a reflected ray meets on the cylinder.
        vec4 mirrored(vec3 from, vec3 ray)
        {
            vec2 offset = from.xz - _Cylinder.xy;
            float a = dot(ray.xz, ray.xz), b = dot(offset, ray.xz), c = dot(offset, offset) - _Cylinder.z * _Cylinder.z;
            float along = (sqrt(max(b * b - a * c, 0.0)) - b) / max(a, 0.0001);
            vec2 at = offset + ray.xz * along;
            float height = ray.y * along / _Cylinder.w;
            return textureLod(_Mirror, vec2(atan(at.x, at.y) / 6.2831853, min(height, 0.995)), 0.0) * step(height, 1.0);
        }

        void describeSurface(inout Surface s)
        {
            vec2 uv = s.position.xz * 0.5;
            vec3 ripple = texture(_Ripples, uv + time.x * vec2(0.013, 0.007)).xyz + texture(_Ripples, uv.yx * 1.7 - time.x * vec2(0.011, 0.017)).xyz - 1.0;
            s.normal = normalize(vec3(ripple.x * _Height, 1.0, ripple.y * _Height));
            vec3 reflected = reflect(-s.view, s.normal);

            float fresnel = 0.3 + 0.7 * pow(1.0 - max(dot(s.normal, s.view), 0.0), 4.0);
            vec3 sky = mix(_HorizonColor.rgb, _SkyColor.rgb, smoothstep(0.1, 0.6, reflected.y));
            vec4 surroundings = mirrored(s.position, reflected);
            s.color = mix(_DeepColor.rgb, mix(sky, surroundings.rgb, surroundings.a), fresnel) * dayNightTint();

            for (uint i = 0u; i < s.lights.count; i++)
            {
                Light light = additionalLight(s, i);
                float glint = pow(max(dot(reflected, light.direction), 0.0), 90.0);
                s.emission += light.color * (glint * 0.35 + 0.03 * light.attenuation);
            }
        }
    end
