using SrpEngine.LOD;
using SrpEngine.Modules;

namespace SrpEngine;

/// <summary>Stand-ins with cheap materials that take over the shadows and reflections of a scene's renderers, if the settings ask for them.</summary>
internal sealed partial class SRPSceneRendererProxys
{
    private const int MaxSyncsPerFrame = 101;

    /// <summary>The layers that draw an object directly; authoring aids are taken off them.</summary>
    private const RenderingLayerMask DirectLayers = RenderingLayerMask.Default | RenderingLayerMask.DefaultMidLod
        | RenderingLayerMask.DefaultLimitInPQ | RenderingLayerMask.DefaultLimitInGQ | RenderingLayerMask.DefaultLimitInNQ;

    private readonly SRPSceneLOD? sceneLOD;
    private readonly bool useLodMeshProxy;
    private readonly ProxyMaterials? materials;
    private readonly List<MeshProxyRendererItem> meshRendererProxyList = [];
    private readonly List<Override> takenFromSources = [];
    private readonly GameObject? shadowRenderersRoot;
    private readonly GameObject? reflectionRenderersRoot;
    private int updateRenderProxyIndex;

    public SRPSceneRendererProxys(SRPScene srpScene, List<MeshRenderer> meshRenderers, SRPSceneLOD? sceneLOD)
    {
        if (SRPEngine.GetPipelineAsset().OrNull()?.modulesSetting.sceneSetting is not { useRendererProxy: true } setting || meshRenderers.Count == 0)
            return;
        this.sceneLOD = sceneLOD;
        useLodMeshProxy = setting.useLodMeshProxy;
        materials = new ProxyMaterials(setting);
        shadowRenderersRoot = CreateRoot("ShadowRenderers", srpScene);
        reflectionRenderersRoot = CreateRoot("ReflectionRenderers", srpScene);
        // A renderer that only casts a shadow is a stand-in already, and would show once its shadow was taken.
        foreach (var source in meshRenderers.Where(static source => source.ShadowCasting != ShadowCasting.ShadowsOnly))
        {
            CreateProxy(source, RenderingLayerMask.ShadowCaster, shadowRenderersRoot, materials.TryCreateShadowMaterial);
            CreateProxy(source, RenderingLayerMask.Reflection, reflectionRenderersRoot, materials.TryCreateReflectionMaterial);
        }
    }

    public void Update()
    {
        FollowSources();
        UpdateProxyRenderVisible();
        if (!useLodMeshProxy || sceneLOD.OrNull()?.sceneLodCulling is not { } culling)
            return;
        TryFetchMeshLodLoadIndex(culling);
        UpdateLoadAndUseLodMesh(culling);
    }

    /// <summary>Deletes the proxies and gives the sources their shadows and reflections back.</summary>
    public void Dispose()
    {
        foreach (var item in meshRendererProxyList)
        {
            StaticSortingOrders.Instance.RemoveRenderer(item.proxyRenderer);

            // The objects last until the end of the frame, their materials don't.
            item.proxyRenderer.OrNull()?.Enabled = false;
        }
        foreach (var taken in takenFromSources)
            taken.Clear();
        EngineObject.Destroy(shadowRenderersRoot);
        EngineObject.Destroy(reflectionRenderersRoot);
        materials?.Destroy();
    }

    private static GameObject CreateRoot(string name, SRPScene srpScene)
    {
        var root = new GameObject(name);
        root.Transform.SetParent(srpScene.Transform, keepWorldTransform: false);
        return root;
    }

    private void CreateProxy(MeshRenderer source, RenderingLayerMask layer, GameObject root, Func<Material, Material> cheapen)
    {
        var sourceFilter = source.GetComponent<MeshFilter>();
        if ((source.RenderingLayerMask & (uint)layer) == 0 || sourceFilter == null || sourceFilter.SharedMesh == null || source.SharedMaterial == null)
            return;
        if (source.GameObject.Tag == "EditorOnly")
        {
            TakeFrom(source, DirectLayers, takesShadow: true);
            return;
        }

        var proxy = new GameObject(source.Name, typeof(MeshRenderer)) { Layer = source.GameObject.Layer };
        proxy.Transform.SetParent(source.Transform, keepWorldTransform: false);
        proxy.Transform.SetParent(root.Transform);
        var item = new MeshProxyRendererItem(proxy.GetComponent<MeshRenderer>()!, proxy.GetComponent<MeshFilter>()!, source, sourceFilter, source.Transform.LocalToWorld);
        var renderer = item.proxyRenderer;
        item.proxyMeshFilter.SharedMesh = sourceFilter.SharedMesh;
        item.HideLikeSource();
        renderer.RenderingLayerMask = (uint)layer;
        renderer.UseLightProbes = renderer.UseReflectionProbes = false;
        renderer.SharedMaterials = [.. source.SharedMaterials.Select(material => cheapen(material.OrNull() ?? source.SharedMaterial))];
        renderer.ShadowCasting = source.ShadowCasting;
        TakeFrom(source, layer, takesShadow: layer == RenderingLayerMask.ShadowCaster);

        StaticSortingOrders.Instance.AddRenderer(renderer);
        meshRendererProxyList.Add(item);
    }

    private void TakeFrom(MeshRenderer source, RenderingLayerMask layers, bool takesShadow)
    {
        Take(Renderer.LayersState, new RenderingLayers((uint)layers));
        if (takesShadow)
            Take(Renderer.ShadowCastingState, ShadowCasting.Off);

        void Take<TValue>(Overridable<Renderer, TValue> state, TValue value)
        {
            var taken = new Override<Renderer, TValue>(state);
            taken.Set(source, value);
            takenFromSources.Add(taken);
        }
    }

    /// <summary>Moves, deactivates and deletes the proxies with their sources.</summary>
    private void FollowSources()
    {
        for (var i = meshRendererProxyList.Count - 1; i >= 0; i--)
        {
            var item = meshRendererProxyList[i];
            if (item.proxyRenderer == null)
                continue;
            if (item.orignalRenderer == null)
            {
                StaticSortingOrders.Instance.RemoveRenderer(item.proxyRenderer);
                EngineObject.Destroy(item.proxyRenderer.GameObject);
                meshRendererProxyList.RemoveAt(i);
                continue;
            }
            var isActive = item.orignalRenderer.IsActiveAndEnabled;
            if (item.proxyRenderer.Enabled != isActive)
                item.proxyRenderer.Enabled = isActive;
            ref readonly var placement = ref item.orignalRenderer.Transform.LocalToWorld;
            if (!isActive || item.placement == placement)
                continue;
            meshRendererProxyList[i] = item with { placement = placement };
            Place(item.proxyRenderer.Transform, item.orignalRenderer.Transform);
        }
    }

    /// <summary>Gives a proxy its source's place in the world.</summary>
    private static void Place(Transform proxy, Transform source)
    {
        var root = proxy.Parent;
        proxy.SetParent(source, keepWorldTransform: false);
        (proxy.LocalPosition, proxy.LocalRotation, proxy.LocalScale) = (default, System.Numerics.Quaternion.Identity, System.Numerics.Vector3.One);
        proxy.SetParent(root);
    }

    /// <summary>Copies visibility and mesh from a slice of the sources.</summary>
    private void UpdateProxyRenderVisible()
    {
        var end = Math.Min(updateRenderProxyIndex + MaxSyncsPerFrame, meshRendererProxyList.Count);
        for (var i = updateRenderProxyIndex; i < end; i++)
        {
            var item = meshRendererProxyList[i];
            var (proxy, proxyFilter, source, sourceFilter, _) = item;
            if (proxy == null || proxyFilter == null || source == null || sourceFilter == null)
                continue;
            item.HideLikeSource();

            // A reduced mesh is gone once its loader has been replaced.
            if ((!useLodMeshProxy || proxyFilter.SharedMesh == null) && proxyFilter.SharedMesh != sourceFilter.SharedMesh)
                proxyFilter.SharedMesh = sourceFilter.SharedMesh;
        }
        updateRenderProxyIndex = end < meshRendererProxyList.Count ? end : 0;
    }

    private readonly record struct MeshProxyRendererItem(MeshRenderer proxyRenderer, MeshFilter proxyMeshFilter, MeshRenderer orignalRenderer, MeshFilter orignalMeshFilter,
        Matrix4 placement)
    {
        /// <summary>Hides the proxy from the views that the source is hidden from.</summary>
        public void HideLikeSource() => Renderer.HiddenState.Write(proxyRenderer, Renderer.HiddenState.ShownValue(orignalRenderer));
    }
}
