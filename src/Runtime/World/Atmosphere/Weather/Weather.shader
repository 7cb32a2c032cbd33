// The weather system's sky. The layer's red channel is the source of the sun shafts; the others hold the square root of the sky's
// colour, which spends the eight bits where the eye needs them, and are zero where there is no sky.
shader "Brennik/Weather"

// Without its textures the sky is clear and has no stars.
property texture _CloudTex = black
property texture _CloudNoise = gray
property texture _CloudNormal1 = bump
property texture _CloudNormal2 = bump
property texture _StarTex = black

common
#include "fullscreen.glsl"
#include "sky.glsl"
end

pass Composite
    cull off
    depthtest off
    depthwrite off
    keywords ENABLE_SUN_SHAFT ENABLE_RAIN_STORM
    vertex
        uniform vec4 _DayNightSunColor, _StormColor;
        uniform float _SunShaftIntensity, _StormIntensity, _StormBrightnessArray[4], _StormStrikeArray[4];
        flat out vec3 shaftColor, flashColor;
        void main()
        {
            fullscreenVertex();
            shaftColor = 0.4 * _SunShaftIntensity * _DayNightSunColor.rgb / max(_DayNightSunColor.r, 1.0);
            float strongest = 0.0;
            for (int i = 0; i < 4; i++)
                strongest = max(strongest, _StormStrikeArray[i] > 0.0 ? _StormBrightnessArray[i] : 0.0);
            flashColor = _StormColor.rgb * _StormIntensity * smoothstep(0.7, 1.0, strongest);
        }
    end
    fragment
        uniform sampler2D _MainTex, _WeatherTex, _SunTex;
        flat in vec3 shaftColor, flashColor;
        layout(location = 0) out vec4 target;
        void main()
        {
            ivec2 pixel = ivec2(gl_FragCoord.xy);
            vec3 sky = texelFetch(_WeatherTex, pixel, 0).gba;
            vec3 scene = texelFetch(_MainTex, pixel, 0).rgb;
        #ifdef ENABLE_RAIN_STORM
            scene += flashColor * min(scene * 1.2, scene.g * 1.2);
        #endif
            vec3 color = sky.b > 0.0 ? sky * sky : scene;
        #ifdef ENABLE_SUN_SHAFT
            color += shaftColor * textureLod(_SunTex, uv, 0.0).r * max(1.0 - color, 0.0);
        #endif
            target = vec4(color, 1.0);
        }
    end

pass Blur
    fullscreen
    fragment
        #include "shaftblur.glsl"
        layout(location = 0) out vec4 target;
        void main()
        {
            // The blur reaches further in a small frame; without the falloff it would veil all of the scene there.
            vec2 fromSun = uv - _SunPosition.xy;
            target = vec4(blurTowardsSun(uv) / (1.0 + 1.5 * dot(fromSun, fromSun)));
        }
    end

// Drawn on the far plane against the camera's depth buffer.
pass Layer
    cull off
    depthtest lessequal
    depthwrite off
    keywords ENABLE_NIGHT ENABLE_RAIN_STORM
    vertex
        #include "weatherlayer.glsl"
    end
    fragment
        #include "weatherlayer.glsl"
    end
