// Composites bloom, lens dirt and colour grading of the layer post stack.
shader "QZ/Uber"
property vector _UVTransform = 1 1 0 0
property vector _Bloom_Settings     // sample scale, strength, dirt intensity, levels
property texture _Bloom_DirtTex = black
property vector _Bloom_DirtTileOffset = 1 1 0 0
property texture _Lut2D = white
property vector _Lut2D_Params

common
#include "grading.glsl"
end

pass Uber
    fullscreen
    keywords FINALPASS BLOOM_LOW BLOOM_DIRT COLOR_GRADING_LDR_2D
    fragment
        uniform sampler2D _BloomTex;

        void main()
        {
            vec2 at = uv;
        #ifdef FINALPASS
            at = uv * _UVTransform.xy + _UVTransform.zw;
        #endif
            target = tap(_MainTex, at);
        #ifdef BLOOM_LOW
            vec3 glow = tap(_BloomTex, at).rgb * _Bloom_Settings.y;
            target.rgb += glow;
        #ifdef BLOOM_DIRT
            target.rgb += glow * tap(_Bloom_DirtTex, at * _Bloom_DirtTileOffset.xy + _Bloom_DirtTileOffset.zw).rgb * _Bloom_Settings.z;
        #endif
        #endif
        #ifdef COLOR_GRADING_LDR_2D
            target.rgb = srgbToLinear(sampleStrip(_Lut2D, linearToSrgb(target.rgb), _Lut2D_Params.xyz));
        #endif
        }
    end
