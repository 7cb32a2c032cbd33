// Clouds in a box. The march leaves the scattered light in red and the transmittance in green.
shader "Brennik/VolumeCloud"

common
#include "fullscreen.glsl"
#include "sky.glsl"
uniform mat4 _InvVP;
uniform sampler2D _CameraDepthTexture;
uniform vec4 _BoundsMin, _BoundsMax;

// How far the scene is at a point of the screen.
float sceneDistance(vec2 at, vec3 eye)
{
    float depth = textureLod(_CameraDepthTexture, at, 0.0).r;
    vec4 point = _InvVP * vec4(vec3(at, depth) * 2.0 - 1.0, 1.0);
    return depth < 1.0 ? distance(point.xyz / point.w, eye) : 1e9;
}

// Whatever is nearer than this hides all clouds. The march looks through it and the composite cuts it out at full resolution,
// which keeps silhouettes sharp.
float boxDistance(vec3 eye) { return distance(eye, clamp(eye, _BoundsMin.xyz, _BoundsMax.xyz)); }
end

pass March
    cull off
    depthtest off
    depthwrite off
    vertex
        out vec3 eye, ray;
        void main()
        {
            fullscreenVertex();
            ray = viewRay(position.xy, eye);
        }
    end
    fragment
        in vec3 eye, ray;
        uniform sampler2D _WeatherTex;
        uniform sampler3D _ShapeNoiseTex, _DetailNoiseTex;
        uniform vec4 _ShapeDrift, _ShapeNoiseScale, _DetailDrift, _DetailNoiseScale, _WeatherDrift, _VirtualLightDir, _WeatherTexFlow;
        uniform vec4 _Step;     // the shortest step and the step towards the light, in tenths of the box's height; extinction per metre
        uniform float _BaseShapeOffset, _HeightWeight, _SoftLayerCloud, _DetailWeights, _DensityMultiplier, _CloudAbsIntensity;
        layout(location = 0) out vec4 target;

        const int MaxSteps = 20;

        float shapeAt(vec3 point, float coverage)
        {
            float height = (point.y - _BoundsMin.y) / (_BoundsMax.y - _BoundsMin.y);
            float profile = smoothstep(0.0, 0.15 + _SoftLayerCloud, height) * smoothstep(1.0, 0.35, height) * (1.0 - _HeightWeight * height);
            float shape = textureLod(_ShapeNoiseTex, point * _ShapeNoiseScale.xyz + _ShapeDrift.xyz, 0.0).r;
            return (shape + coverage) * profile - 2.0 + _BaseShapeOffset * 0.1;
        }

        void main()
        {
            vec3 towards = normalize(ray) + 1e-7;
            float scene = sceneDistance(uv, eye);
            vec3 toMin = (_BoundsMin.xyz - eye) / towards, toMax = (_BoundsMax.xyz - eye) / towards;
            vec3 entries = min(toMin, toMax), exits = max(toMin, toMax);
            float start = max(max(entries.x, entries.y), max(entries.z, 0.0));
            float stop = min(min(exits.x, exits.y), min(exits.z, scene < boxDistance(eye) ? 1e9 : scene));

            vec3 size = _BoundsMax.xyz - _BoundsMin.xyz;
            float stride = max((stop - start) / float(MaxSteps), max(_Step.x, 0.01) * size.y * 0.1);
            vec3 towardsLight = normalize(_VirtualLightDir.xyz) * _Step.y * size.y * 0.1;
            float light = 0.0, transmittance = 1.0;
            // Ordered dithering hides the steps. The longest ones, seen from inside the layer, would show it as a pattern.
            vec2 cell = mod(floor(gl_FragCoord.xy), 2.0);
            float jitter = 0.3 * min(size.y * 0.12 / stride, 1.0) * (cell.x * 0.25 + cell.y * 0.5 - 0.375);
            for (float travelled = start + stride * (0.5 + jitter); travelled < stop && transmittance > 0.02; travelled += stride)
            {
                vec3 point = eye + towards * travelled;
                vec2 inBox = (point.xz - _BoundsMin.xz) / size.xz;
                float edge = 1.0 - smoothstep(0.3, 0.5, max(abs(inBox.x - 0.5), abs(inBox.y - 0.5)));
                float coverage = textureLod(_WeatherTex, inBox + _WeatherTexFlow.xy + _WeatherDrift.xy, 0.0).r * edge;
                float detail = textureLod(_DetailNoiseTex, point * _DetailNoiseScale.xyz + _DetailDrift.xyz, 0.0).r;
                float density = max(shapeAt(point, coverage) - (1.0 - detail) * 0.1 * _DetailWeights, 0.0) * _DensityMultiplier;
                float absorbed = transmittance * (1.0 - exp(-density * stride * _Step.z * 10.0));
                light += absorbed * exp(-max(shapeAt(point + towardsLight, coverage), 0.0) * _CloudAbsIntensity);
                transmittance -= absorbed;
            }
            target = vec4(light, transmittance, 0.0, 1.0);
        }
    end

pass Composite
    cull off
    depthtest off
    depthwrite off
    vertex
        #include "daynight.glsl"
        uniform vec4 _TopColor, _BotColor, _DayNightSunColor;
        flat out vec3 litColor, shadeColor;
        flat out vec4 eyeAndBox;
        void main()
        {
            fullscreenVertex();
            vec3 eye;
            viewRay(vec2(0.0), eye);
            eyeAndBox = vec4(eye, boxDistance(eye));
            litColor = _TopColor.rgb * max(dayNightValue(_DayNightSunColor, vec3(0.0)), dayNightTint());
            shadeColor = _BotColor.rgb * dayNightTint();
        }
    end
    fragment
        uniform sampler2D _MainTex, _CloudTex;
        uniform float _CloudColorRemap, _CloudColorDensity, _FilterDistance, _FilterIntensity;
        flat in vec3 litColor, shadeColor;
        flat in vec4 eyeAndBox;
        layout(location = 0) out vec4 target;
        void main()
        {
            // Two diagonal taps, a texel apart, cancel the march's jitter: each diagonal of its 2 x 2 pattern sums to zero.
            vec2 offset = 0.5 * _FilterDistance * _FilterIntensity / vec2(textureSize(_CloudTex, 0));
            vec2 cloud = 0.5 * (textureLod(_CloudTex, uv + offset, 0.0).rg + textureLod(_CloudTex, uv - offset, 0.0).rg);
            float opacity = 1.0 - cloud.g;
            float light = clamp((cloud.r / max(opacity, 0.001) + _CloudColorRemap) * _CloudColorDensity * 0.5, 0.0, 1.0);
            opacity *= step(eyeAndBox.w, sceneDistance(uv, eyeAndBox.xyz));
            vec4 scene = texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0);
            target = vec4(mix(scene.rgb, mix(shadeColor, litColor, light), opacity), scene.a);
        }
    end

// Streaks of the clouds' light, away from a point of the screen.
pass Radial
    fullscreen
    fragment
        uniform sampler2D _MainTex, _CloudTex;
        uniform vec4 _RadialCenter;
        layout(location = 0) out vec4 target;
        void main()
        {
            const int Taps = 3;
            vec2 stride = (_RadialCenter.xy - uv) * _RadialCenter.z * 4.0;
            float light = 0.0;
            for (int i = 1; i <= Taps; i++)
                light += textureLod(_CloudTex, uv + stride * float(i), 0.0).r;
            vec4 scene = texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0);
            target = vec4(scene.rgb * (1.0 + _RadialCenter.w * light / float(Taps)), scene.a);
        }
    end
