namespace Engine;

/// <summary>
/// How long something lasts that was begun, such as a tween, a frame listener or a delayed task. Whoever begins it says so: an object or component
/// stands for its present use, <see cref="Game"/> for the running game, <see cref="Program"/> for all games. What scripts begin is the game's.
/// </summary>
public readonly struct Lifetime
{
    private const int AllUses = -1;

    /// <summary>Of the use or the game; 0 outlives all games.</summary>
    private readonly int number;

    private Lifetime(EngineObject? owner, int number) => (Owner, this.number) = (owner, number);

    public static Lifetime Program => default;

    public static Lifetime Game => new(null, GameSession.Number);

    /// <summary>The object or component that it ends with, if any.</summary>
    public EngineObject? Owner { get; }

    public bool HasEnded => ReferenceEquals(Owner, null) ? number != 0 && number != GameSession.Number
        : Owner.IsDestroyed || (number != AllUses && number != UseOf(Owner));

    /// <summary>Lasts as long as the object or component.</summary>
    public static Lifetime OfObject(EngineObject owner) => new(owner, AllUses);

    /// <summary>Lasts for the present use of an object, or of the one that a component is on.</summary>
    public static Lifetime OfUse(EngineObject owner) => new(owner, UseOf(owner));

    /// <summary>
    /// Lasts for the present use. But what a component begins in its creation and start callbacks, which come only once, lasts as long as itself.
    /// </summary>
    public static implicit operator Lifetime(EngineObject owner) => owner is Component { IsSettingUp: true } ? OfObject(owner) : OfUse(owner);

    private static int UseOf(EngineObject owner) => owner switch
    {
        GameObject target => target.UseNumber,
        Component part => part.GameObject.UseNumber,
        _ => AllUses,
    };
}
