/*
 * Decides for one instance whether it is visible, which LODs it gets and whether that differs from
 * the last run. Execute runs in parallel, once for each index, and writes only to its own element
 * of resultList, so it needs no lock. That element still holds the previous result, which is what
 * the change is measured against. The arrays are shared with the main thread, which completes the
 * job before it reads or replaces them.
 */
using System.Numerics;

namespace SrpEngine.Terrain;

// The test of one instance.
public sealed partial class TerrainDetailCullings
{
    /// <summary>There are this many mesh LODs, and as many shader LODs.</summary>
    internal const int LodLevels = 3;

    /// <summary>It copies the settings, which the main thread may change while it runs.</summary>
    private readonly struct CullJob(Vector3[] resultList, DetailInfo[] detailInfos, Vector4[] planes, Vector3 cameraPos, float fov,
        DetailSetting.CpuSetting setting) : IParallelJob
    {
        private readonly float maxDistance = setting.densityCulling.distance.max;
        private readonly MinMaxFloat meshLodDistance = setting.meshLod.cameraDistance;
        private readonly MinMaxFloat shaderLodDistance = setting.shaderLod.cameraDistance;
        private readonly MinMaxFloat meshLodSize = setting.meshLod.cameraSize;
        private readonly MinMaxFloat shaderLodSize = setting.shaderLod.cameraSize;
        private readonly bool useSizeCull = setting.sizeCulling.useSizeCulling;
        private readonly float cullingNear = setting.sizeCulling.cullingNear;
        private readonly float cullSize = setting.sizeCulling.screenSizeCulling;

        public void Execute(int index)
        {
            var (position, extent, margin) = detailInfos[index];
            var distance = Vector3.Distance(cameraPos, position);
            var isVisible = distance < maxDistance && CPUCullingUtility.TestPlanesAABB(planes, position, extent + new Vector3(margin));
            var size = isVisible ? CPUCullingUtility.CalucRelativeHeight(cameraPos, fov, position, extent) : 0f;
            // Nearer than cullingNear, an instance stays however small it looks.
            if (useSizeCull && distance > cullingNear && size <= cullSize)
                isVisible = false;

            // Packs both LODs into one number: mesh LOD 1 with shader LOD 2 gives 1 × 3 + 2 = 5.
            var lod = GetLod(size, distance, meshLodSize, meshLodDistance) * LodLevels + GetLod(size, distance, shaderLodSize, shaderLodDistance);
            var visibility = isVisible ? 1f : 0f;
            ref var result = ref resultList[index];
            // A new LOD doesn't count while the instance is culled. An untested result has −1 in
            // X, which equals neither 0 nor 1, so the first test reports a change.
            var hasChanged = visibility != result.X || (isVisible && lod != result.Y);
            result = new Vector3(visibility, lod, hasChanged ? 1f : 0f);
        }

        /// <summary>
        /// The worse of the two measures wins, so the coarsest LOD is tested first. With sizes 0.1
        /// to 0.3 and distances 20 to 50, a size of 0.5 at 30 gives LOD 1, and at 60 LOD 2.
        /// </summary>
        private static int GetLod(float size, float distance, MinMaxFloat sizes, MinMaxFloat distances)
        {
            if (size <= sizes.min || distance >= distances.max)
                return 2;
            return size <= sizes.max || distance >= distances.min ? 1 : 0;
        }
    }
}
