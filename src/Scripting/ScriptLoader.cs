namespace Scripting;

/// <summary>Supplies the code of every script that is required or run by name.</summary>
public abstract class ScriptLoader
{
    /// <param name="name">The name with "/" between its parts.</param>
    /// <returns>Source or compiled code; null if there is no such script.</returns>
    public abstract byte[]? Read(string name);

    /// <summary>The file that messages name for a script, so that an editor can open it.</summary>
    public virtual string FileOf(string name) => name;
}
