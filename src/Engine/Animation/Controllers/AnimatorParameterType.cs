namespace Engine;

/// <summary>The type of an animator parameter. Prefabs store the numeric values.</summary>
[ScriptType("Engine.AnimatorParameterType")]
public enum AnimatorParameterType
{
    Float = 1,
    Int = 3,
    Bool = 4,

    /// <summary>A boolean that is reset by the transition that it enables.</summary>
    Trigger = 9,
}
