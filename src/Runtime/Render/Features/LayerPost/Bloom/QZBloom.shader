// The bloom pyramid of the layer post stack. Each step has a wide filter and a four-tap one; the renderer draws the cheap ones.
shader "QZ/Bloom"
property float _SampleScale = 1
property vector _Threshold

common
#include "post.glsl"

#ifdef FRAGMENT
uniform sampler2D _BloomTex;

vec4 box(float texels) { return boxBlur(_MainTex, uv, texels * texelSize(_MainTex)); }

vec4 wide(float texels) { return 0.5 * (box(texels) + box(2.0 * texels)); }
#endif
end

pass PrefilterWide
    fullscreen
    fragment
        void main() { target = vec4(brightPart(wide(1.0).rgb, _Threshold), 1.0); }
    end

pass Prefilter
    fullscreen
    fragment
        void main() { target = vec4(brightPart(box(1.0).rgb, _Threshold), 1.0); }
    end

pass DownsampleWide
    fullscreen
    fragment
        void main() { target = wide(1.0); }
    end

pass Downsample
    fullscreen
    fragment
        void main() { target = box(1.0); }
    end

pass UpsampleWide
    fullscreen
    fragment
        void main() { target = wide(0.5 * _SampleScale) + tap(_BloomTex, uv); }
    end

pass Upsample
    fullscreen
    fragment
        void main() { target = box(0.5 * _SampleScale) + tap(_BloomTex, uv); }
    end
