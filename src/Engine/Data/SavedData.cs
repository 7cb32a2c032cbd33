/*
 * Converts an object to bytes and back through the member table of SavedType, with a context that
 * turns the first problem into an exception instead of collecting them.
 */
namespace Engine;

/// <summary>Serializes and deserializes whole objects that reference no assets.</summary>
internal static class SavedData
{
    public static byte[] Write(object value)
    {
        var writer = new DataWriter();
        SavedType.Of(value.GetType()).Write(writer, value);
        return writer.ToBytes();
    }

    /// <exception cref="InvalidDataException">The data does not match the class.</exception>
    public static T Read<T>(byte[] data) where T : new()
    {
        // Boxed once and filled in place, so a struct T keeps what Read stores until the cast at
        // the end.
        object value = new T();
        SavedType.Of(typeof(T)).Read(new DataReader(data), value, new Strict());
        return (T)value;
    }

    private sealed class Strict : LoadContext
    {
        public override EngineObject? Follow(string link, Type type, int position) => throw new InvalidDataException($"'{link}' can't be loaded from here");

        protected override void OnProblem(int position, string problem) => throw new InvalidDataException(problem);
    }
}
