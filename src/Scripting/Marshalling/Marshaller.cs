namespace Scripting;

/// <summary>Converts Lua values to one C# type; this base class accepts only nil, for types that scripts hold as userdata.</summary>
internal class Marshaller<T>
{
    public static readonly Marshaller<T> Instance = (Marshaller<T>)Marshallers.Find(typeof(T));

    /// <summary>Whether a parameter of this type accepts a value that isn't already an instance of the type.</summary>
    public virtual bool Fits(ScriptStack stack, int index) => default(T) is null && stack.IsNull(index);

    public virtual T Read(ScriptStack stack, int index) =>
        default(T) is null && stack.IsNull(index) ? default! : throw stack.Mismatch(index, typeof(T).Name);
}
