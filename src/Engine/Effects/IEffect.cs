namespace Engine;

/// <summary>A particle system or trail that <see cref="EffectLoop"/> advances once a frame.</summary>
internal interface IEffect
{
    /// <summary>Runs no callbacks and creates or destroys no objects.</summary>
    void Advance(float seconds);
}
