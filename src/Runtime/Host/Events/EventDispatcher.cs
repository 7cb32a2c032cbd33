using System.Numerics;
using Scripting;

namespace Brennik;

/// <summary>Batches the component events of a frame and delivers each kind to the scripts in one call.</summary>
[CallbackOrder(FrameOrder.EventDispatcher)]
public sealed class EventDispatcher : Behaviour
{
    // Disable events are delivered first, so the enable event of a component that is disabled again must be dropped.
    private readonly EventBatch<Game.GameObjectAttach> enabledGameObjAttach =
        new("EnableGameObjAttachEvent", static attach => !attach.IsActiveAndEnabled || attach.IsSceneOptimize());
    private readonly EventBatch<Game.GameObjectAttach> disabledGameObjAttach = new("DisableGameObjAttachEvent");
    private readonly EventBatch<int> destroyedGameObjAttach = new("DestroyGameObjAttachEvent");
    private readonly EventBatch<Game.LoadRawImage> enabledLoadRawImage = new("EnableLoadRawImageEvent", static loader => !loader.IsActiveAndEnabled);
    private readonly EventBatch<Game.LoadRawImage> disabledLoadRawImage = new("DisableLoadRawImageEvent");
    private readonly EventBatch<int> destroyedLoadRawImage = new("DestroyLoadRawImageEvent");

    public static EventDispatcher? Instance { get; private set; }

    public ScriptFunction? EnableGameObjAttachFunc { get => enabledGameObjAttach.Function; set => enabledGameObjAttach.Function = value; }

    public ScriptFunction? DisableGameObjAttachFunc { get => disabledGameObjAttach.Function; set => disabledGameObjAttach.Function = value; }

    public ScriptFunction? DestroyGameObjAttachFunc { get => destroyedGameObjAttach.Function; set => destroyedGameObjAttach.Function = value; }

    public ScriptFunction? EnableLoadRawImageFunc { get => enabledLoadRawImage.Function; set => enabledLoadRawImage.Function = value; }

    public ScriptFunction? DisableLoadRawImageFunc { get => disabledLoadRawImage.Function; set => disabledLoadRawImage.Function = value; }

    public ScriptFunction? DestroyLoadRawImageFunc { get => destroyedLoadRawImage.Function; set => destroyedLoadRawImage.Function = value; }

    public ScriptFunction? UIMouseClickEffectFunc { get; set; }

    public ScriptFunction? ProjectileSingleEffectFunc { get; set; }

    public void OnGameObjAttachEnable(Game.GameObjectAttach attach) => enabledGameObjAttach.Add(attach);

    public void OnGameObjAttachDisable(Game.GameObjectAttach attach) => disabledGameObjAttach.Add(attach);

    public void OnGameObjAttachDestroyed(Game.GameObjectAttach attach) => destroyedGameObjAttach.Add(attach.InstanceId);

    public void OnLoadRawImageEnable(Game.LoadRawImage loader) => enabledLoadRawImage.Add(loader);

    public void OnLoadRawImageDisable(Game.LoadRawImage loader) => disabledLoadRawImage.Add(loader);

    public void OnLoadRawImageDestroy(Game.LoadRawImage loader) => destroyedLoadRawImage.Add(loader.InstanceId);

    /// <summary>Lets the scripts show a click's effect at once.</summary>
    public void OnUIMouseClickEffect(GameObject effectInstance, GameObject[] effects, Canvas canvas, Transform mouse_click_transform)
    {
        if (UIMouseClickEffectFunc is null)
            return;
        using var call = UIMouseClickEffectFunc.Begin();
        call.Push(effectInstance);
        call.Push(effects);
        call.Push(canvas);
        call.Push(mouse_click_transform);
        call.Run();
    }

    /// <summary>Lets the scripts play a hit's effect at once.</summary>
    public void OnProjectileSingleEffect(Component hitEffect, Vector3 position, Quaternion rotation, bool hit_effect_with_rotation, Vector3 source_scale, int layer)
    {
        if (ProjectileSingleEffectFunc is null)
            return;
        using var call = ProjectileSingleEffectFunc.Begin();
        call.Push(hitEffect);
        call.Push(position);
        call.Push(rotation);
        call.Push(hit_effect_with_rotation);
        call.Push(source_scale);
        call.Push(layer);
        call.Run();
    }

    /// <param name="state">The scripts that get the events from now on; null for none.</param>
    internal void FindFunctions(ScriptState? state)
    {
        enabledGameObjAttach.Find(state);
        disabledGameObjAttach.Find(state);
        destroyedGameObjAttach.Find(state);
        enabledLoadRawImage.Find(state);
        disabledLoadRawImage.Find(state);
        destroyedLoadRawImage.Find(state);
        UIMouseClickEffectFunc = state?.FindFunction("UIMouseClickEffectEvent");
        ProjectileSingleEffectFunc = state?.FindFunction("ProjectileSingleEffectEvent");
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnFrame()
    {
        _ = disabledGameObjAttach.Deliver() && enabledGameObjAttach.Deliver() && destroyedGameObjAttach.Deliver();
        _ = disabledLoadRawImage.Deliver() && enabledLoadRawImage.Deliver() && destroyedLoadRawImage.Deliver();
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(Instance, this))
            Instance = null;
    }
}
