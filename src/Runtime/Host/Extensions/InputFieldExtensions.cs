namespace Brennik;

public static class InputFieldExtensions
{
    [ScriptMember] public static void AddEndEditListener(this InputField field, Action<string> call) => field.EndEdit.Add(call);
}
