// A gradient sky from the horizon up and down, with a glow around the sun that fades with its light.
shader "Brennik/GradientSky"
queue background

property color _TopColor = #2b3f66
property color _HorizonColor = #c98a6b
property color _BottomColor = #2a2630
property float _Falloff = 0.5
property color _SunGlow = #ffb070
property float _SunGlowStrength = 1
property float _SunGlowSize = 24
property float _Exposure = 1

common
#include "scene.glsl"
uniform vec4 _MainLightDirection, _MainLightColor;
end

pass Sky
    cull off
    depthwrite off
    vertex
        out vec3 direction;
        flat out vec3 sunGlow;
        void main()
        {
            direction = position;
            // By dusk and by moonlight the sky mustn't burn over a dark world.
            sunGlow = _SunGlow.rgb * _SunGlowStrength * smoothstep(0.0, 1.0, max(_MainLightColor.r, max(_MainLightColor.g, _MainLightColor.b)));
            gl_Position = skyPosition(position);
        }
    end
    fragment
        in vec3 direction;
        flat in vec3 sunGlow;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec3 d = normalize(direction);
            float height = pow(abs(d.y), _Falloff);
            vec3 color = mix(_HorizonColor.rgb, d.y > 0.0 ? _TopColor.rgb : _BottomColor.rgb, height);
            float towardsSun = max(dot(d, _MainLightDirection.xyz), 0.0);
            color += sunGlow * (pow(towardsSun, _SunGlowSize) + 0.25 * pow(towardsSun, 4.0));
            // Dithering hides banding in the gradient.
            float noise = fract(sin(dot(gl_FragCoord.xy, vec2(12.9898, 78.233))) * 43758.5453) - 0.5;
            target = vec4(color * _Exposure + noise / 400.0, 1.0);
        }
    end
