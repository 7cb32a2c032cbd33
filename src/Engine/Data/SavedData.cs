namespace Engine;

/// <summary>Whole objects in and out of the binary form, for data that refers to no assets.</summary>
internal static class SavedData
{
    public static byte[] Write(object value)
    {
        var writer = new DataWriter();
        SavedType.Of(value.GetType()).Write(writer, value);
        return writer.ToBytes();
    }

    /// <exception cref="InvalidDataException">The data has what the class doesn't know, or the other way round.</exception>
    public static T Read<T>(byte[] data) where T : new()
    {
        object value = new T();
        SavedType.Of(typeof(T)).Read(new DataReader(data), value, new Strict());
        return (T)value;
    }

    private sealed class Strict : LoadContext
    {
        public override EngineObject? Follow(string link, Type type) => throw new InvalidDataException($"'{link}' can't be loaded from here");

        protected override void OnProblem(int place, string problem) => throw new InvalidDataException(problem);
    }
}
