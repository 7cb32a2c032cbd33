/// <summary>A timed overlay that changes the materials of a whole model.</summary>
public interface IActorRenderEffect
{
    ActoRenderEffectType GetEffectType();

    /// <summary>Ends the overlay and takes back its changes.</summary>
    void StopEffect();

    /// <summary>Advances the overlay by one frame.</summary>
    void UpdateEffect();
}
