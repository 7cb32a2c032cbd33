namespace Scripting;

/// <summary>
/// The fixed places in Lua's registry, in the order in which the binding's Lua half returns their values. References come
/// behind them.
/// </summary>
internal enum RegistryKey
{
    /// <summary>The function that gives errors their traceback.</summary>
    Trace = 1,

    /// <summary>The userdata of C# objects by their places, as long as scripts use them.</summary>
    Objects,

    /// <summary>The number of each class by its table.</summary>
    ClassNumbers,

    Declare,
    Define,
    Offer,

    /// <summary>Tells 64-bit integers from other native values.</summary>
    Width,

    /// <summary>Makes a 64-bit integer of its halves.</summary>
    Wide,

    /// <summary>Calls a function with the items of a list.</summary>
    Spread,

    Preload,
    Load,
    SetHook,

    // The metatables of the maths types.
    Vector2,
    Vector3,
    Vector4,
    Quaternion,
    Color,

    // Names of fields: a key that is already a Lua text is much quicker than one that has to be made.
    X,
    Y,
    Z,
    W,
    R,
    G,
    B,
    A,
    Last = A,
}
