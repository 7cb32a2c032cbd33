// Single scattering of the main light, integrated at the dome's vertices; only the discs' glows are computed for each pixel.
shader "Brennik/ScatteringSky"
queue background

property float _atmoSphericIntensity = 1
property float _skyBackIntensity = 0
property color _Color = #ffffff         // the night sky behind the atmosphere, at _skyBackIntensity

common
#include "skydome.glsl"
VARYING vec3 scattered, sunlight;
CONSTANT vec4 sun, moon;                // direction and the sharpness of the glow
CONSTANT float moonlight;
end

pass Sky
    cull off
    depthwrite off
    vertex
        uniform sampler2D _IntegralCPDensityLUT;
        uniform vec4 _MainLightDirection, _uMoonDir, _DensityScaleHeight, _ScatteringR, _ScatteringM, _ExtinctionR, _ExtinctionM, _LightFromOuterSpace;
        uniform float _AtmosphereHeight, _PlanetRadius, _MieG, _SunIntensity, _SunMieG, _MoonIntensity, _MoonMieG;

        const int Steps = 10;
        const float Exposure = 34.0;
        const float Contrast = 1.5;

        // Ozone absorbs in the middle of the spectrum, which keeps a low sun's sky blue where it would turn green. Per metre of air.
        const vec3 Ozone = vec3(2.6, 6.2, 0.3) * 1e-6;

        vec3 transmittance(vec2 depth) { return exp(-(_ExtinctionR.rgb + Ozone) * depth.x - _ExtinctionM.rgb * depth.y); }

        float sharpness(float g) { return 2.0 * g / max(square(1.0 - g), 0.000001); }

        void main()
        {
            skyVertex(position);
            // By night the main light is the moon. The sun, which still lights the air at dusk, stands opposite.
            vec3 toSun = dot(_MainLightDirection.xyz, _uMoonDir.xyz) > 0.9 ? -_MainLightDirection.xyz : _MainLightDirection.xyz;
            vec3 d = normalize(vec3(position.x, max(position.y, 0.0) + 0.01 * length(position), position.z));
            float radius = max(_PlanetRadius, 1.0);
            float reach = sqrt(square(radius * d.y) + _AtmosphereHeight * (2.0 * radius + _AtmosphereHeight)) - radius * d.y;
            vec2 depth = vec2(0.0);
            vec3 rayleigh = vec3(0.0), mie = vec3(0.0);
            for (int i = 0; i < Steps; i++)
            {
                // Steps grow with distance, since the near air matters most.
                float along = (float(i) + 0.5) / float(Steps);
                vec3 point = d * reach * along * along;
                float height = point.y + dot(point, point) / (2.0 * radius);
                vec2 air = exp(-height / max(_DensityScaleHeight.xy, 1.0)) * reach * 2.0 * along / float(Steps);
                float sunHeight = dot(normalize(point + vec3(0.0, radius, 0.0)), toSun);
                // The highest air, which these few steps miss, sees the sun long after it has set.
                sunHeight = max(sunHeight, 0.15 * sunHeight);
                vec2 toSpace = textureLod(_IntegralCPDensityLUT, vec2(sunHeight * 0.5 + 0.5, height / max(_AtmosphereHeight, 1.0)), 0.0).xy;
                vec3 light = transmittance(depth + 0.5 * air + toSpace);
                rayleigh += light * air.x;
                mie += light * air.y;
                depth += air;
            }
            float cosine = dot(d, toSun);
            float rayleighPhase = 3.0 / (16.0 * Pi) * (1.0 + cosine * cosine);
            float miePhase = (1.0 - _MieG * _MieG) / (4.0 * Pi * pow(1.0 + _MieG * _MieG - 2.0 * _MieG * cosine, 1.5));
            vec3 incoming = _LightFromOuterSpace.rgb * _atmoSphericIntensity;
            vec3 radiance = (rayleigh * _ScatteringR.rgb * rayleighPhase + mie * _ScatteringM.rgb * miePhase) * incoming * Exposure;
            scattered = pow(max(1.0 - exp(-radiance), 0.000001), vec3(Contrast)) + _Color.rgb * _skyBackIntensity;
            sunlight = transmittance(depth) * incoming * _SunIntensity * 12.0;
            sun = vec4(toSun, sharpness(_SunMieG));
            moon = vec4(_uMoonDir.xyz, 0.05 * sharpness(_MoonMieG));
            moonlight = 0.15 * _MoonIntensity * clamp(_uMoonDir.y * 8.0, 0.0, 1.0);
        }
    end
    fragment
        void main()
        {
            vec3 d = normalize(direction);
            vec3 glows = sunlight * square(lobe(dot(d, sun.xyz), sun.w)) + vec3(0.5, 0.7, 1.0) * moonlight * lobe(dot(d, moon.xyz), moon.w);
            target = vec4(scattered + glows, 1.0);
        }
    end
