namespace Scripting;

/// <summary>The fixed slots of Lua's registry, which the binding's scripts fill by these names. References use the slots after them.</summary>
internal enum RegistryKey
{
    /// <summary>The function that gives errors their traceback.</summary>
    Trace = 1,

    /// <summary>A table with the text and the value of the last error that isn't a string.</summary>
    Thrown,

    /// <summary>A weak table from object slots to their userdata.</summary>
    Objects,

    /// <summary>The same for what is in a scene, but not weak: scripts keep data of such an object in weak tables while it lives.</summary>
    Living,

    /// <summary>A table from class tables to class ids.</summary>
    ClassNumbers,

    Declare,
    Define,
    Offer,

    /// <summary>Distinguishes 64-bit integers from other cdata.</summary>
    Width,

    /// <summary>Makes a 64-bit integer of its halves.</summary>
    Wide,

    /// <summary>Calls a function with the items of a list.</summary>
    Spread,

    Preload,
    SetLoaded,

    /// <summary>Switches the JIT compiler on or off.</summary>
    SetCompiler,

    // The metatables of the maths types.
    Vector2,
    Vector3,
    Vector4,
    Quaternion,
    Color,

    // Names of fields: a key that is already an interned Lua string is much faster than one that is pushed anew.
    X,
    Y,
    Z,
    W,
    R,
    G,
    B,
    A,
}
