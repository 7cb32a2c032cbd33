using System.Numerics;
using Brennik;
using Game;
using SrpEngine.Modules;

// Taking objects in, and restoring them when they leave.
public sealed partial class UI3DModel
{
    private const int BestQualityLevel = 0;
    private const float AttachCheckSeconds = 0.1f;

    /// <summary>The attach points that are still loading, with their child counts.</summary>
    private readonly Dictionary<GameObjectAttach, int> gameObjectAttaches = [];

    /// <summary>The attach points whose effects were raised to full quality.</summary>
    private readonly HashSet<GameObjectAttach> loadedAttaches = [];

    /// <summary>Objects that were added one by one, whose animators never rest.</summary>
    private readonly Dictionary<GameObject, Override<Animator, AnimatorCullingMode>> animatorCullModeDic = [];
    private float lastCheckChildTime;
    private int overrideLayer = -1;

    /// <summary>Forces all renderers onto one layer; a negative value goes back to the UI's 3D layers.</summary>
    [ScriptMember]
    public void SetOverrideLayer(int layer)
    {
        if (overrideLayer == layer)
            return;
        overrideLayer = layer;
        foreach (var item in Contents)
        {
            if (item.Renderer != null)
                SetUI3DLayer(item);
        }
    }

    /// <summary>Takes in an object that was placed below this one after it was enabled.</summary>
    [ScriptMember]
    public void OnAddGameobject(GameObject? targetObj)
    {
        if (targetObj == null)
            return;
        TakeIn(targetObj);
        if (targetObj.GetComponentInChildren<Animator>(includeInactive: true) is { } animator)
        {
            if (!animatorCullModeDic.TryGetValue(targetObj, out var cullingMode))
                animatorCullModeDic.Add(targetObj, cullingMode = new(Animator.CullingModeState));
            cullingMode.Set(animator, AnimatorCullingMode.AlwaysAnimate);
        }
        targetObj.GetComponent<SRPActor>().OrNull()?.ForceUseHighMesh = true;
        targetObj.GetComponent<SRPEffect>().OrNull()?.DisableOptimizeInUI();
    }

    /// <summary>Restores an object before it is taken away.</summary>
    [ScriptMember]
    public void OnRemoveGameObject(GameObject? targetObj)
    {
        if (targetObj == null)
            return;
        foreach (var renderer in targetObj.GetComponentsInChildren<Renderer>(includeInactive: true))
        {
            if (Find(renderer) is not { } item)
                continue;
            Contents.Remove(item);
            Revert(item);
        }
        foreach (var attach in targetObj.GetComponentsInChildren<GameObjectAttach>(includeInactive: true))
        {
            gameObjectAttaches.Remove(attach);
            if (loadedAttaches.Remove(attach))
                Revert(attach);
        }
        if (animatorCullModeDic.Remove(targetObj, out var cullingMode))
            cullingMode.Clear();
        targetObj.GetComponent<SRPActor>().OrNull()?.ForceUseHighMesh = false;
        targetObj.GetComponent<SRPEffect>().OrNull()?.ResumeOptimizeInUI();
    }

    private void TakeIn(GameObject target)
    {
        RefreshRendersInGameObject(target);
        RefreshAttachObjectInGameObject(target);
    }

    private void RefreshAttachObjectInGameObject(GameObject target)
    {
        foreach (var attach in target.GetComponentsInChildren<GameObjectAttach>(includeInactive: true))
            gameObjectAttaches.TryAdd(attach, attach.Transform.ChildCount);
    }

    private void RefreshRendersInGameObject(GameObject target)
    {
        foreach (var renderer in target.GetComponentsInChildren<Renderer>(includeInactive: true))
        {
            if (Find(renderer) is not { } item)
                Contents.Add(item = NewItem(renderer));
            SetUI3DLayer(item);
        }
        TakeMaterials();
        Group.MarkDirty();
    }

    private EmbeddedRenderer? Find(Renderer renderer) => Contents.Find(item => item.Renderer == renderer);

    /// <summary>Particles draw after all meshes.</summary>
    private EmbeddedRenderer NewItem(Renderer renderer) => new(renderer, Write)
    {
        Rank = Renderer.SortingOrderState.OwnValue(renderer) + (renderer.GetComponent<ParticleSystem>() == null ? 0 : ParticleRank),
    };

    private void SetUI3DLayer(EmbeddedRenderer item)
    {
        if (overrideLayer >= 0)
            item.SetLayer(overrideLayer);
        else if (GameObject.LayerState.OwnValue(item.Renderer.GameObject) != GameLayers.UI3DTerrain)
            item.SetLayer(item.Renderer is ParticleSystemRenderer or TrailRenderer ? GameLayers.UI3DEffect : GameLayers.UI3D);
    }

    /// <summary>Takes in what the attach points have loaded; each is watched until it first gains a child.</summary>
    private void WatchAttachPoints()
    {
        if (gameObjectAttaches.Count == 0 || Time.UnscaledNow - lastCheckChildTime < AttachCheckSeconds)
            return;
        lastCheckChildTime = Time.UnscaledNow;
        foreach (var (attach, childCount) in gameObjectAttaches)
        {
            if (attach == null || attach.Transform.ChildCount <= childCount)
                continue;
            gameObjectAttaches.Remove(attach);
            loadedAttaches.Add(attach);
            attach.GetComponentInChildren<SRPEffect>().OrNull()?.DisableOptimizeInUI();
            attach.GetComponentInChildren<QualityControlActive>().OrNull()?.SetOverrideLevel(BestQualityLevel);
            RefreshRendersInGameObject(attach.GameObject);
        }
    }

    /// <summary>Restores everything that hasn't moved on to another model, and leaves the order group.</summary>
    private void Clear()
    {
        loadedAttaches.UnionWith(gameObjectAttaches.Keys);
        foreach (var attach in loadedAttaches)
        {
            if (attach != null && attach.GetComponentInParent<UI3DModel>(includeInactive: true) == this)
                Revert(attach);
        }
        foreach (var item in Contents)
        {
            var owner = item.Renderer.OrNull()?.GetComponentInParent<UI3DModel>(includeInactive: true);
            if (owner == null || owner == this)
            {
                Revert(item);
                continue;
            }
            item.Release();
            owner.RefreshRendersInGameObject(item.Renderer.GameObject);
        }
        foreach (var cullingMode in animatorCullModeDic.Values)
            cullingMode.Clear();
        animatorCullModeDic.Clear();
        loadedAttaches.Clear();
        gameObjectAttaches.Clear();
        Contents.Clear();
        Group.Leave();
        lastCheckChildTime = 0f;
        ScreenClipRect = Vector4.Zero;
    }

    private static void Revert(GameObjectAttach attach)
    {
        attach.ApplyQualityLevel(attach.GetComponentInChildren<QualityControlActive>(includeInactive: true));
        attach.GetComponentInChildren<SRPEffect>(includeInactive: true).OrNull()?.ResumeOptimizeInUI();
    }

    private static void Revert(EmbeddedRenderer item)
    {
        item.Release();
        // Models that were authored for the UI would be invisible anywhere else.
        if (item.Renderer != null && (item.Renderer.GameObject.Layer == GameLayers.UI3D || item.Renderer.GameObject.Layer == GameLayers.UI3DEffect))
            item.Renderer.GameObject.Layer = GameLayers.Default;
    }
}
