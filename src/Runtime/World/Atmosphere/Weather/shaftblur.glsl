// One step of the radial blur that turns the red channel of a texture into light shafts.
uniform sampler2D _MainTex;
uniform vec4 _BlurRadius4;
uniform vec4 _SunPosition;      // in the viewport; z is negative behind the camera

float blurTowardsSun(vec2 at)
{
    const int Taps = 6;
    vec2 stride = (_SunPosition.xy - at) * _BlurRadius4.xy;
    float sum = 0.0;
    for (int i = 0; i < Taps; i++)
        sum += textureLod(_MainTex, clamp(at + stride * float(i), 0.005, 0.995), 0.0).r;
    return _SunPosition.z > 0.0 ? sum / float(Taps) : 0.0;
}
