using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>How long something lasts that was begun: for one use of an object, until that is destroyed, for the running game, or as long as the program.</summary>
public readonly struct Lifetime
{
    private const int AllUses = -1;

    private static readonly ConcurrentDictionary<Type, Maker> Makers = new();

    /// <summary>Of the use or the game; 0 outlives all games.</summary>
    private readonly int number;

    private Lifetime(EngineObject? owner, int number) => (Owner, this.number) = (owner, number);

    /// <summary>The object or component that it ends with, if any.</summary>
    public EngineObject? Owner { get; }

    public bool HasEnded => ReferenceEquals(Owner, null) ? number != 0 && number != GameSession.Number
        : Owner.IsDestroyed || (number != AllUses && number != UseOf(Owner));

    /// <summary>Lasts as long as the object or component.</summary>
    public static Lifetime OfObject(EngineObject owner) => new(owner, AllUses);

    /// <summary>Lasts for the present use of an object, or of the one that a component is on.</summary>
    public static Lifetime OfUse(EngineObject owner) => new(owner, UseOf(owner));

    /// <summary>
    /// Lasts as long as what a callback is for: the present use of the component that has made it, or else the running game. What a component makes
    /// in its creation and start callbacks, which come only once, lasts as long as itself.
    /// </summary>
    public static Lifetime Of(Delegate callback)
    {
        var maker = callback.Target;
        while (maker is not null and not Component && MakerOf(maker.GetType()).Captured is { } outer)
            maker = outer.GetValue(maker);
        if (maker is Component owner)
            return owner.IsSettingUp ? OfObject(owner) : OfUse(owner);
        return new(null, MakerOf((callback.Target?.GetType() ?? callback.Method.DeclaringType)!).OutlivesRestart ? 0 : GameSession.Number);
    }

    private static Maker MakerOf(Type type) => Makers.GetOrAdd(type, static type => new Maker(type));

    private static int UseOf(EngineObject owner) => owner switch
    {
        GameObject target => target.UseNumber,
        Component part => part.GameObject.UseNumber,
        _ => AllUses,
    };

    /// <summary>A class whose methods are callbacks.</summary>
    private sealed class Maker(Type type)
    {
        /// <summary>What a lambda has captured as "this", or the captured variables of the scope around it.</summary>
        public FieldInfo? Captured { get; } = Array.Find(type.GetFields(), static field => field.Name == "<>4__this")
            ?? Array.Find(type.GetFields(), static field => field.Name.StartsWith("CS$<>", StringComparison.Ordinal));

        public bool OutlivesRestart { get; } = type.IsDefined(typeof(OutlivesRestartAttribute), inherit: true)
            || (type.DeclaringType is { } outer && MakerOf(outer).OutlivesRestart);
    }
}
