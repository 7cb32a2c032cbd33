namespace Engine;

/// <summary>A variable of a controller, which the game sets and transitions test.</summary>
[Saved, ScriptType("Engine.AnimatorParameter")]
public sealed class AnimatorParameter
{
    [ScriptMember] public string Name = "";
    [ScriptMember] public AnimatorParameterType Type = AnimatorParameterType.Float;

    /// <summary>The initial value; 1 is true.</summary>
    public double Default;

    [ScriptMember] public int NameHash => Animator.StringToHash(Name);

    [ScriptMember] public float DefaultFloat => (float)Default;

    [ScriptMember] public int DefaultInt => Maths.ToInt(Default);

    [ScriptMember] public bool DefaultBool => Default != 0.0;
}
