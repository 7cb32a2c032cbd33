namespace Scripting;

/// <summary>A letter is a text of one; no text is the letter zero.</summary>
internal sealed class LetterCrossing : Crossing<char>
{
    public override bool Fits(ScriptStack stack, int place) => stack.Kind(place) == LuaKind.Text;

    public override char Read(ScriptStack stack, int place) => stack.Text(place) is { Length: > 0 } text ? text[0] : '\0';
}
