using Brennik;
using static SrpEngine.ModulesSetting;

namespace SrpEngine.Modules;

/// <summary>Walks all <see cref="SRPActor"/>s under a per-frame budget and swaps their meshes by distance and screen size.</summary>
[OutlivesRestart]
public sealed class Actors : Singleton<Actors>, IRenderModule
{
    private readonly SlotList<SRPActor> actorList = new();
    private CallbackChain<Action>.Link? updateHandle;
    private int updateOffset;

    public ActorLodMeshPool ActorMeshPool { get; } = new();

    public void Initialize() => updateHandle ??= SRPScheduler.Instance.AddFrameListener(UpdateActors, Lifetime.Program);

    /// <summary>Gives every actor its full meshes back. Actors stay listed until they are destroyed.</summary>
    public void Dispose()
    {
        SRPScheduler.Instance.RemoveFrameListener(updateHandle);
        updateHandle = null;
        updateOffset = 0;
        foreach (var actor in actorList.Members())
            actor.Dispose();
        ActorMeshPool.Disopse();
        SetAssetLoader(null);
    }

    public void SetAssetLoader(IAssetLoader? loader) => ActorMeshPool.SetAssetLoder(loader);

    public void AddActor(SRPActor actor) => actorList.Add(actor);

    public void RemoveActor(SRPActor actor)
    {
        if (actorList.Remove(actor))
            actor.Dispose();
    }

    public void UpdateActors()
    {
        var pipeline = SRPEngine.GetPipelineAsset();
        if (pipeline == null)
            return;
        var setting = pipeline.modulesSetting.actorSetting;
        if (setting.isDirty)
            ApplySetting(setting);
        if (!setting.useActorLod)
            return;
        var budget = setting.budgetPerFrame;
        while (updateOffset < actorList.Count)
        {
            if (actorList[updateOffset++] is not { GameObject.IsIdle: false } actor)
                continue;
            budget -= Update(actor, setting);
            if (budget <= 0)
                break;
        }
        if (updateOffset >= actorList.Count)
            updateOffset = 0;
    }

    /// <returns>The cost.</returns>
    private static int Update(SRPActor actor, ActorSetting setting)
    {
        if (setting.flag == ActorLodFlag.Low)
        {
            actor.OnCullingInvoke(active: false, param: -1);
        }
        else if (!actor.IsAddedCulling())
        {
            actor.AddCullingBounds();
            return 1;
        }
        return actor.UpdateActor(setting.screenSizeFactor, setting.minDistance);
    }

    private void ApplySetting(ActorSetting setting)
    {
        setting.isDirty = false;
        foreach (var actor in actorList.Members())
        {
            if (!setting.useActorLod || actor.GameObject.IsIdle)
            {
                actor.Dispose();
                continue;
            }
            actor.RemoveCullingBounds();
            Update(actor, setting);
        }
    }
}
