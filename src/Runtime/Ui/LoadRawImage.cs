using Brennik;

namespace Game;

/// <summary>A picture that the scripts load while it can be seen; they hear when it comes and goes.</summary>
[ScriptType("Game.LoadRawImage")]
public class LoadRawImage : Behaviour
{
    protected override void OnEnable() => EventDispatcher.Instance?.OnLoadRawImageEnable(this);

    protected override void OnDisable() => EventDispatcher.Instance?.OnLoadRawImageDisable(this);

    protected override void OnDestroy() => EventDispatcher.Instance?.OnLoadRawImageDestroy(this);
}
