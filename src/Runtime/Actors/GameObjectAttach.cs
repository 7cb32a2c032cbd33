using Brennik;

namespace Game;

/// <summary>A point that the scripts attach things to; they hear when it comes and goes.</summary>
[ScriptType("Game.GameObjectAttach")]
public class GameObjectAttach : Behaviour
{
    protected override void OnEnable() => EventDispatcher.Instance.OrNull()?.OnGameObjAttachEnable(this);

    protected override void OnDisable() => EventDispatcher.Instance.OrNull()?.OnGameObjAttachDisable(this);

    protected override void OnDestroy() => EventDispatcher.Instance.OrNull()?.OnGameObjAttachDestroyed(this);
}
