using System.Numerics;

/// <summary>The base of the components that fly a skill's effect to its target.</summary>
[ScriptType]
public abstract class Projectile : Behaviour
{
    /// <summary>
    /// Launches the projectile from where it is. If the target is destroyed or goes back to its pool, it flies on to its last position. A
    /// projectile that does so itself calls nobody back.
    /// </summary>
    /// <param name="sourceScale">The caster's scale, which the hit effect takes.</param>
    /// <param name="target">What to fly to.</param>
    /// <param name="layer">The layer of the hit effect.</param>
    /// <param name="hited">Called at the hit.</param>
    /// <param name="complete">Called when the projectile is done and may be released.</param>
    [ScriptMember]
    public abstract void Play(Vector3 sourceScale, Transform? target, int layer, Action? hited, Action? complete);
}
