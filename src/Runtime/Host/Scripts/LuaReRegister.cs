namespace Brennik;

/// <summary>Gives scripts the <c>name</c> of engine objects as a variable.</summary>
public static class LuaReRegister
{
    [ScriptVariable("name")]
    public static string GetName(this EngineObject target) => ObjectNameMgr.Instance.GetObjectName(target);

    [ScriptVariable("name")]
    public static void SetName(this EngineObject target, string? name) => ObjectNameMgr.Instance.SetObjectName(target, name);
}
