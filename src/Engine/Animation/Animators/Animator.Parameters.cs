using System.Diagnostics.CodeAnalysis;

namespace Engine;

// Parameters, by name or by the hash of their name.
public sealed partial class Animator
{
    private HashSet<(string What, int Hash)>? reportedNames;

    /// <summary>The controller's parameters in order, with their defaults.</summary>
    [ScriptMember] public AnimatorParameter[] Parameters => [.. Instance?.Graph.Parameters ?? []];

    [ScriptMember] public float GetFloat(int hash) => (float)Get(hash, null);

    [ScriptMember] public float GetFloat([AllowNull] string name) => (float)Get(StringToHash(name), name);

    [ScriptMember] public void SetFloat(int hash, float value) => Set(hash, null, value);

    [ScriptMember] public void SetFloat([AllowNull] string name, float value) => Set(StringToHash(name), name, value);

    [ScriptMember] public int GetInteger(int hash) => Maths.ToInt(Get(hash, null));

    [ScriptMember] public int GetInteger([AllowNull] string name) => Maths.ToInt(Get(StringToHash(name), name));

    [ScriptMember] public void SetInteger(int hash, int value) => Set(hash, null, value);

    [ScriptMember] public void SetInteger([AllowNull] string name, int value) => Set(StringToHash(name), name, value);

    [ScriptMember] public bool GetBool(int hash) => Get(hash, null) != 0.0;

    [ScriptMember] public bool GetBool([AllowNull] string name) => Get(StringToHash(name), name) != 0.0;

    [ScriptMember] public void SetBool(int hash, bool value) => Set(hash, null, value ? 1.0 : 0.0);

    [ScriptMember] public void SetBool([AllowNull] string name, bool value) => Set(StringToHash(name), name, value ? 1.0 : 0.0);

    [ScriptMember] public void SetTrigger(int hash) => SetBool(hash, true);

    [ScriptMember] public void SetTrigger([AllowNull] string name) => SetBool(name, true);

    [ScriptMember] public void ResetTrigger(int hash) => SetBool(hash, false);

    [ScriptMember] public void ResetTrigger([AllowNull] string name) => SetBool(name, false);

    [ScriptMember] public bool HasParameter(int hash) => Instance?.Graph.FindParameter(hash) >= 0;

    private double Get(int hash, string? name) =>
        Instance is { } running && FindParameter(running, hash, name) is >= 0 and var index ? running.Values[index] : 0.0;

    private void Set(int hash, string? name, double value)
    {
        if (Instance is { } running && FindParameter(running, hash, name) is >= 0 and var index)
            running.Values[index] = value;
    }

    private int FindParameter(ControllerInstance running, int hash, string? name)
    {
        var index = running.Graph.FindParameter(hash);
        if (index < 0)
            ReportMissing("parameter", hash, name);
        return index;
    }

    /// <summary>Games set parameters in every frame, so each name is reported once.</summary>
    private void ReportMissing(string what, int hash, string? name)
    {
        if ((reportedNames ??= []).Add((what, hash)))
            Log.Warning($"The controller '{Controller!.Name}' has no {what} {(name is null ? $"with the hash {hash}" : $"'{name}'")}.", this);
    }
}
