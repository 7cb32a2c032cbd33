// What the kernels of the cluster and triangle paths share.
#include "append.glsl"
#include "culling.glsl"
#include "cluster.glsl"

layout(std430) readonly buffer _ClusterPerObjectDatasCS { ClusterObject clusterObjects[]; };
layout(std430) readonly buffer _ClusterBatchArray { ClusterBatch batches[]; };
layout(std430) readonly buffer _ClusterCounters { uint visibleClusterCount; uint visibleTriangleCount; };
layout(std430) readonly buffer _ClsuterVisibleList_IN { int visibleClusters[]; };
layout(std430) buffer _IndirectBufferWithArgs { DrawArguments drawArguments[]; };
layout(std430) buffer _TriangleIndirectBufferWithArgs { DrawArguments triangleArguments[]; };
layout(std430) writeonly buffer _DispatchIndirectBufferWithArgs { uint groupCounts[3]; };
uniform int _ClusterMaxCount;
uniform int _ClusterBatchCount;
uniform vec4 _ClusterCameraPos;     // w is 0 for an orthographic camera

// The vector from the camera to a point, in object space, where back faces can be told under any scale.
vec3 lineOfSight(mat4 localToWorld, vec3 point)
{
    const float Distant = 1e5;
    vec3 world = (localToWorld * vec4(point, 1.0)).xyz;
    return inverse(mat3(localToWorld)) * (_ClusterCameraPos.w > 0.0 ? world - _ClusterCameraPos.xyz : _CameraDir.xyz * Distant);
}

void worldBounds(Cluster cluster, mat4 localToWorld, out vec3 center, out vec3 extents)
{
    center = (localToWorld * vec4(toVector(cluster.center), 1.0)).xyz;
    extents = mat3(abs(localToWorld[0].xyz), abs(localToWorld[1].xyz), abs(localToWorld[2].xyz)) * toVector(cluster.extents);
}
