// A clear night: a gradient, stars, and the moon where the main light comes from.
shader "Court/NightSky"
queue background

property color _TopColor = #08123a
property color _HorizonColor = #283c78
property color _MoonColor = #dfe8ff

common
#include "scene.glsl"
end

pass Sky
    cull off
    depthwrite off
    vertex
        uniform vec4 _MainLightDirection;
        out vec3 direction;
        flat out vec3 topColor, horizonColor, moonColor, towardsMoon;
        void main()
        {
            direction = position;
            topColor = _TopColor.rgb;
            horizonColor = _HorizonColor.rgb;
            moonColor = _MoonColor.rgb;
            towardsMoon = _MainLightDirection.xyz;
            gl_Position = skyPosition(position);
        }
    end
    fragment
        in vec3 direction;
        flat in vec3 topColor, horizonColor, moonColor, towardsMoon;
        layout(location = 0) out vec4 target;

        const float MOON_RADIUS = 0.019;    // radians

        vec3 random(vec2 seed)
        {
            vec3 mixed = fract(seed.xyx * vec3(0.1031, 0.1030, 0.0973));
            mixed += dot(mixed, mixed.yxz + 33.33);
            return fract((mixed.xxy + mixed.yzz) * mixed.zyx);
        }

        void main()
        {
            vec3 d = normalize(direction);
            vec3 color = mix(horizonColor, topColor, smoothstep(-0.1, 0.5, d.y));

            // One cell in twelve has a star, somewhere near its middle.
            vec2 grid = d.xz / (abs(d.y) + 1.0) * 110.0;
            vec3 star = random(floor(grid));
            float brightness = max(star.z * 12.0 - 11.0, 0.0);
            color += smoothstep(0.12, 0.0, length(fract(grid) - 0.2 - 0.6 * star.xy)) * brightness * brightness * smoothstep(0.05, 0.3, d.y);

            float fromMoon = length(d - towardsMoon) / MOON_RADIUS;
            color += moonColor * (1.2 * smoothstep(1.0, 0.93, fromMoon) + 0.14 / (1.0 + fromMoon * fromMoon * 0.4));
            target = vec4(color, 1.0);
        }
    end
