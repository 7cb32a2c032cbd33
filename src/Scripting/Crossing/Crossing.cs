namespace Scripting;

/// <summary>How values of one C# type come from scripts; this plain form is for objects that scripts hold.</summary>
internal class Crossing<T>
{
    public static readonly Crossing<T> Way = (Crossing<T>)Crossings.Find(typeof(T));

    /// <summary>Whether a parameter of this type takes the value; asked for what isn't an object of it.</summary>
    public virtual bool Fits(ScriptStack stack, int place) => default(T) is null && stack.IsNothing(place);

    public virtual T Read(ScriptStack stack, int place) =>
        default(T) is null && stack.IsNothing(place) ? default! : throw stack.Mismatch(place, typeof(T).Name);
}
