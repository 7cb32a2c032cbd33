using Brennik;

namespace Game;

/// <summary>An image that scripts load while it is visible; they are notified when it is enabled, disabled and destroyed.</summary>
[ScriptType("Game.LoadRawImage")]
public class LoadRawImage : Behaviour
{
    protected override void OnEnable() => EventDispatcher.Instance.OrNull()?.OnLoadRawImageEnable(this);

    protected override void OnDisable() => EventDispatcher.Instance.OrNull()?.OnLoadRawImageDisable(this);

    protected override void OnDestroy() => EventDispatcher.Instance.OrNull()?.OnLoadRawImageDestroy(this);
}
