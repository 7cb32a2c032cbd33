// The camera that draws; the layout matches ViewUniforms.cs.
layout(std140, binding = 0) uniform View
{
    mat4 view;
    mat4 projection;
    mat4 viewProjection;
    mat4 inverseView;
    mat4 inverseProjection;     // in a mirror without its oblique near plane, so that a depth of 1 is at the far plane
    mat4 inverseViewProjection;
    vec4 viewRange;     // near, far, width and height of the target in pixels
    vec4 time;          // game time, time since the scene was loaded, delta time, real time
    mat4 viewOriginToClip;      // viewProjection for positions relative to viewOriginPoint, which is near the camera
    vec4 viewOriginPoint;
};

vec3 viewPosition() { return inverseView[3].xyz; }

// Kilometres out, viewProjection itself would round away which of two surfaces is nearer. All passes must agree on depth to the bit, so
// WorldToClip.cs has every "viewProjection * x" call these.
vec4 viewProjectionTimes(vec4 p) { return viewOriginToClip * vec4(p.xyz - viewOriginPoint.xyz * p.w, p.w); }
mat4 viewProjectionTimes(mat4 m)
{
    return mat4(viewProjectionTimes(m[0]), viewProjectionTimes(m[1]), viewProjectionTimes(m[2]), viewProjectionTimes(m[3]));
}
mat2x4 viewProjectionTimes(mat2x4 m) { return mat2x4(viewProjectionTimes(m[0]), viewProjectionTimes(m[1])); }
mat3x4 viewProjectionTimes(mat3x4 m) { return mat3x4(viewProjectionTimes(m[0]), viewProjectionTimes(m[1]), viewProjectionTimes(m[2])); }
mat4 viewProjectionTimes(float f) { return f * viewProjection; }
