namespace Brennik;

/// <summary>Lets scripts listen to buttons.</summary>
public static class ButtonExtensions
{
    /// <summary>Makes this the only listener added at run time; those saved with the prefab stay. Without one there is none.</summary>
    [ScriptMember]
    public static void AddClickListener(this Button button, Action? call)
    {
        button.Click.RemoveAll();
        button.Click.Add(call);
    }
}
