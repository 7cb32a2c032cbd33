// The sky after sunset: warm where the sun went down, blue above, with drifting clouds and the first stars.
shader "Court/DuskSky"
queue background

property texture _Clouds = black
property color _TopColor = #16224a
property color _MiddleColor = #5d5680
property color _HorizonColor = #f09050
property color _FarHorizonColor = #8a6a7c
property color _CloudColor = #4b4567
property color _CloudLight = #ff9a62
property float _Cover = 0.5
property float _Stars = 0.6

common
#include "scene.glsl"

#ifdef VERTEX
uniform vec4 _MainLightDirection;
out vec3 direction;
// The software rasteriser reads flat varyings much faster than uniforms.
flat out vec3 topColor, middleColor, horizonColor, farHorizonColor, cloudColor, cloudLight;
flat out vec2 west;

void main()
{
    #ifdef ABOVE_HORIZON
    direction = vec3(position.x, max(position.y, 0.0), position.z);
    #else
    direction = vec3(position.x, min(position.y, 0.0), position.z);
    #endif
    topColor = _TopColor.rgb;
    middleColor = _MiddleColor.rgb;
    horizonColor = _HorizonColor.rgb;
    farHorizonColor = _FarHorizonColor.rgb;
    cloudColor = _CloudColor.rgb;
    cloudLight = _CloudLight.rgb;
    west = normalize(_MainLightDirection.xz);
    gl_Position = skyPosition(direction);
}
#else
in vec3 direction;
flat in vec3 topColor, middleColor, horizonColor, farHorizonColor, cloudColor, cloudLight;
flat in vec2 west;
layout(location = 0) out vec4 target;

float random(vec2 seed) { return fract(sin(dot(seed, vec2(12.9898, 78.233))) * 43758.5453); }

float square(float x) { return x * x; }

float cube(float x) { return x * x * x; }

// Interleaved gradient noise, which needs no sine.
float dither(vec2 pixel) { return fract(52.9829189 * fract(dot(pixel, vec2(0.06711056, 0.00583715)))); }

void main()
{
    vec3 d = normalize(direction);
    float towardsSun = dot(normalize(d.xz + 0.0001), west) * 0.5 + 0.5;
    float height = max(d.y, 0.0);

    vec3 horizon = mix(farHorizonColor, horizonColor, towardsSun * towardsSun);
    vec3 color = mix(horizon, middleColor, smoothstep(0.0, 0.28, height));
    color = mix(color, topColor, smoothstep(0.15, 0.8, height));
    float glow = max(dot(d, normalize(vec3(west.x, 0.08, west.y))), 0.0);
    float halo = cube(square(square(glow)));
    color += horizonColor * (0.5 * halo + 0.5 * square(square(square(halo))));

    #ifdef ABOVE_HORIZON
    // Stars where the sky is dark.
    vec2 grid = d.xz / (abs(d.y) + 0.4) * 90.0;
    vec2 inCell = fract(grid) - 0.5;
    float star = random(floor(grid));
    float twinkle = 0.7 + 0.3 * sin(time.x * 2.0 + star * 400.0);
    color += smoothstep(0.16, 0.0, length(inCell)) * step(0.975, star) * twinkle * smoothstep(0.25, 0.7, height) * _Stars;

    // Clouds on a plane high above; their lower edges catch the last light.
    vec2 plane = d.xz / (height + 0.09);
    vec2 drift = time.x * vec2(0.0012, 0.0004);
    float density = texture(_Clouds, plane * vec2(0.07, 0.11) + drift).r * 0.65 + texture(_Clouds, plane * vec2(0.19, 0.27) - drift).r * 0.35;
    float cloud = smoothstep(1.0 - _Cover, 1.25 - _Cover, density) * smoothstep(0.015, 0.14, height);
    float lit = towardsSun * towardsSun * (1.0 - smoothstep(0.1, 0.65, height)) * (1.4 - density);
    color = mix(color, mix(cloudColor, cloudLight, lit), cloud * 0.8);
    #endif

    // Dithering hides banding in the gradient.
    target = vec4(color + (dither(gl_FragCoord.xy) - 0.5) / 250.0, 1.0);
}
#endif
end

// What lies below the horizon is mostly covered by the ground later, and has neither stars nor clouds.
pass Above
    define ABOVE_HORIZON
    cull off
    depthwrite off

pass Below
    cull off
    depthwrite off
