namespace Brennik;

/// <summary>Lets scripts listen to input fields.</summary>
public static class InputFieldExtensions
{
    [ScriptMember] public static void AddEndEditListener(this InputField field, Action<string>? call) => field.EndEdit.Add(call);
}
