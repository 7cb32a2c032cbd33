namespace Brennik;

/// <summary>Serves the names of engine objects. Reading one costs nothing here, so there is no cache that could become stale.</summary>
public sealed class ObjectNameMgr : Singleton<ObjectNameMgr>
{
    public string GetObjectName(EngineObject obj) => obj.Name;

    public void SetObjectName(EngineObject obj, string? name) => obj.Name = name;
}
