// Four cylinders of falling streaks around the camera, drawn on any mesh that encloses it. Whatever is nearer than a layer hides it.
shader "Brennik/Rain"
queue transparent +100

property float _Range = 20      // metres at a rain depth of 1
property texture _RainTex = black

common
#include "scene.glsl"
#include "sky.glsl"
VARYING vec3 ray;
CONSTANT vec4 scales, phases, intensities, depths, tint;
end

pass DefaultUnlit
    cull off
    depthtest off
    depthwrite off
    blend sourcealpha oneminussourcealpha
    keywords ENABLE_RAIN_HEIGHTMASK
    vertex
        #include "daynight.glsl"
        uniform vec4 _RainColor, _RainTntensity, _RainTexScale, _RainDepth, _RainTime;
        flat out vec4 limits;
        void main()
        {
            objectId = objectIndex;
            ray = vectorToWorld(position);
            gl_Position = projection * vec4(mat3(view) * ray, 1.0);
            gl_Position.z = 0.0;
            // A whole number of tiles hides the seam.
            scales = max(round(_RainTexScale), 1.0);
            phases = _RainTime;
            intensities = _RainTntensity;
            depths = _RainDepth * _Range;
            tint = vec4(_RainColor.rgb * dayNightTint(), _RainColor.a);
            // The layers' distances as values of the depth buffer.
            limits = min(0.5 + 0.5 * (projection[3][2] - projection[2][2] * depths) / (projection[3][3] - projection[2][3] * depths), 0.99999);
        }
    end
    fragment
        uniform sampler2D _CameraDepthTexture, _TerrainHeightTex;
        uniform vec4 _RainHeightMaskMin, _RainHeightMaskMax;
        flat in vec4 limits;
        layout(location = 0) out vec4 target;

        float streaks(vec2 cylinder, float scale, float phase, float slant)
        {
            return textureLod(_RainTex, vec2((cylinder.x + cylinder.y * slant) * scale, cylinder.y * scale + phase), 0.0).r;
        }

        float isUnderOpenSky(vec3 point)
        {
            vec3 inBox = (point - _RainHeightMaskMin.xyz) / (_RainHeightMaskMax.xyz - _RainHeightMaskMin.xyz);
            bool isMasked = inBox.xz == clamp(inBox.xz, 0.0, 1.0);
            return isMasked && inBox.y < textureLod(_TerrainHeightTex, inBox.xz, 0.0).r ? 0.0 : 1.0;
        }

        void main()
        {
            float radius = max(length(ray.xz), 0.0001);
            vec2 cylinder = vec2(atan(ray.x, ray.z), 0.5 * ray.y / radius) / (2.0 * Pi);
            vec4 layers = vec4(
                streaks(cylinder, scales.x, phases.x, -0.3), streaks(cylinder, scales.y, phases.y, -0.38),
                streaks(cylinder, scales.z, phases.z, -0.24), streaks(cylinder, scales.w, phases.w, -0.33));
            // The target may be smaller than the depth texture.
            layers *= step(limits, vec4(textureLod(_CameraDepthTexture, gl_FragCoord.xy / viewRange.zw, 0.0).r));
        #ifdef ENABLE_RAIN_HEIGHTMASK
            for (int i = 0; i < 4; i++)
                layers[i] *= isUnderOpenSky(viewPosition() + normalize(ray) * depths[i]);
        #endif
            // Straight up and down the cylinders degenerate.
            float side = radius * radius / dot(ray, ray);
            target = vec4(tint.rgb, min(dot(layers, intensities), 1.0) * tint.a * side);
        }
    end
