namespace SrpEngine;

/// <summary>Settings of a render module. It reads them again when it finds them marked, and takes the mark off.</summary>
public interface ISetting
{
    void MarkDirty();
}
