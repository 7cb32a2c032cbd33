namespace SrpEngine;

/// <summary>Settings of a render module. The module reloads them when they are dirty and clears the flag.</summary>
public interface ISetting
{
    void MarkDirty();
}
