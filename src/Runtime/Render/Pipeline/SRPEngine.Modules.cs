using SrpEngine.Cluster;
using SrpEngine.LOD;
using SrpEngine.Modules;
using SrpEngine.Terrain;

namespace SrpEngine;

public sealed partial class SRPEngine
{
    /// <summary>The modules in the order of their start, which is also the order in which they take part in a frame.</summary>
    internal static readonly Func<IRenderModule>[] Modules =
    [
        static () => Executers.Instance,
        static () => Features.Instance,
        static () => Loaders.Instance,
        static () => Effects.Instance,
        static () => BoundsCullings.Instance,
        static () => SceneObjBoundsCullings.Instance,
        static () => GPUInstances.Instance,
        static () => StaticSortingOrders.Instance,
        static () => DynamicSortingOrders.Instance,
        static () => SRPScheduler.Instance,
        static () => AssetRecycleBin.Instance,
        static () => LODs.Instance,
        static () => Actors.Instance,
        static () => Terrains.Instance,
        static () => Clusters.Instance,
        static () => AdaptivePerformances.Instance,
        static () => ExtraShaderTag.Instance,
    ];
}
