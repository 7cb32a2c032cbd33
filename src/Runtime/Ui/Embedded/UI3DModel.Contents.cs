using Brennik;
using Game;
using SrpEngine.Modules;

// What the model does for the objects that it shows.
public sealed partial class UI3DModel
{
    /// <summary>Objects that were added one by one, whose animators never rest.</summary>
    private readonly Dictionary<GameObject, Override<Animator, AnimatorCullingMode>> animatorCullModeDic = [];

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

    /// <summary>Shows an object that was placed below this one at its best, and at once.</summary>
    [ScriptMember]
    public void OnAddGameobject(GameObject? targetObj)
    {
        if (targetObj == null)
            return;
        if (IsActiveAndEnabled)
        {
            FollowRenderers();
            // It may have been taken out before.
            TakeIn(targetObj.GetComponentsInChildren<Renderer>(includeInactive: true));
        }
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
        Release(item => item.Renderer != null && item.Renderer.Transform.IsChildOf(targetObj.Transform));
        if (animatorCullModeDic.Remove(targetObj, out var cullingMode))
            cullingMode.Clear();
        targetObj.GetComponent<SRPActor>().OrNull()?.ForceUseHighMesh = false;
        targetObj.GetComponent<SRPEffect>().OrNull()?.ResumeOptimizeInUI();
    }

    /// <summary>Particles draw after all meshes, and what an attach point has loaded is shown at full quality.</summary>
    private protected override EmbeddedRenderer Embed(Renderer renderer)
    {
        var item = new EmbeddedRenderer(renderer, Write)
        {
            Rank = Renderer.SortingOrderState.OwnValue(renderer) + (renderer.GetComponent<ParticleSystem>() == null ? 0 : ParticleRank),
        };
        SetUI3DLayer(item);
        for (var at = renderer.Transform; at != Transform && at.Parent is { } parent; at = parent)
        {
            if (parent.GetComponent<GameObjectAttach>() == null)
                continue;
            item.ShowAtBest(at.GameObject);
            break;
        }
        return item;
    }

    private protected override void LetGo(EmbeddedRenderer item)
    {
        base.LetGo(item);
        if (item.Renderer == null)
            return;
        if (item.Renderer.GetComponentInParent<UI3DModel>(includeInactive: true) is { } owner && owner != this)
        {
            if (owner.IsActiveAndEnabled)
                owner.FollowRenderers();
            return;
        }
        // Models that were authored for the UI would be invisible anywhere else.
        if (item.Renderer.GameObject.Layer == GameLayers.UI3D || item.Renderer.GameObject.Layer == GameLayers.UI3DEffect)
            item.Renderer.GameObject.Layer = GameLayers.Default;
        // What went back to its pool begins its next use without the model's wishes.
        if (item.IsInUse)
            item.Effect.OrNull()?.ResumeOptimizeInUI();
    }

    private void SetUI3DLayer(EmbeddedRenderer item)
    {
        if (overrideLayer >= 0)
            item.SetLayer(overrideLayer, isForced: true);
        else if (GameObject.LayerState.OwnValue(item.Renderer.GameObject) == GameLayers.UI3DTerrain)
            item.ResetLayer();
        else
            item.SetLayer(item.Renderer is ParticleSystemRenderer or TrailRenderer ? GameLayers.UI3DEffect : GameLayers.UI3D);
    }
}
