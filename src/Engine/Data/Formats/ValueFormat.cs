using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;

namespace Engine;

/// <summary>How values of one type are read from saved data, written to it and copied.</summary>
internal abstract class ValueFormat
{
    private static readonly ConcurrentDictionary<Type, ValueFormat?> Known = new(new Dictionary<Type, ValueFormat?>
    {
        [typeof(bool)] = new BoolFormat(),
        [typeof(string)] = new TextFormat(),
        [typeof(byte)] = new NumberFormat<byte>(),
        [typeof(sbyte)] = new NumberFormat<sbyte>(),
        [typeof(short)] = new NumberFormat<short>(),
        [typeof(ushort)] = new NumberFormat<ushort>(),
        [typeof(int)] = new NumberFormat<int>(),
        [typeof(uint)] = new NumberFormat<uint>(),
        [typeof(long)] = new NumberFormat<long>(),
        [typeof(ulong)] = new NumberFormat<ulong>(),
        [typeof(float)] = new NumberFormat<float>(),
        [typeof(double)] = new NumberFormat<double>(),
        [typeof(Vector2)] = new FloatsFormat<Vector2>(),
        [typeof(Vector3)] = new FloatsFormat<Vector3>(),
        [typeof(Vector4)] = new FloatsFormat<Vector4>(),
        [typeof(Matrix4)] = new FloatsFormat<Matrix4>(),
        [typeof(Rect)] = new FloatsFormat<Rect>(),
        [typeof(Bounds)] = new FloatsFormat<Bounds>(),
        [typeof(Quaternion)] = new RotationFormat(),
        [typeof(Color)] = new ColorFormat(),
        [typeof(Color32)] = new Color32Format(),
        [typeof(AnimationCurve)] = new CurveFormat(),
        [typeof(Gradient)] = new GradientFormat(),
    });

    /// <summary>What a value looks like in the text form, for messages.</summary>
    public abstract string Looks { get; }

    /// <summary>False if copies have to be made of the values, true if both may hold the same one.</summary>
    public virtual bool IsShared => true;

    /// <summary>The format of a type, or none if its values aren't saved.</summary>
    public static ValueFormat? Of(Type type) => Known.GetOrAdd(type, static type => Make(type));

    /// <summary>Takes one value from the data and answers whether it fits.</summary>
    /// <param name="reader">Stands at the value, and behind it afterwards.</param>
    /// <param name="value">Comes in with the present value, which a record fills.</param>
    /// <param name="context">Finds what references mean, and hears of problems.</param>
    public abstract bool TryRead(DataReader reader, ref object? value, LoadContext context);

    public abstract void Write(DataWriter writer, object? value);

    public virtual object? Copy(object? value, CopyMap map) => value;

    /// <summary>An array of such values from a packed list of numbers, or none if the data holds something else.</summary>
    public virtual Array? ReadPacked(DataReader reader) => null;

    /// <summary>Writes an array as a packed list of numbers, if its values are made of nothing else.</summary>
    public virtual bool WritePacked(DataWriter writer, Array values) => false;

    private static ValueFormat? Make(Type type)
    {
        if (type.IsEnum)
            return new EnumFormat(type);
        if (typeof(EngineObject).IsAssignableFrom(type))
            return new ReferenceFormat(type);
        if (type.IsSZArray)
            return Of(type.GetElementType()!) is { } element ? new SequenceFormat(type, type.GetElementType()!, element) : null;
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return Of(type.GetGenericArguments()[0]) is { } element ? new SequenceFormat(type, type.GetGenericArguments()[0], element) : null;
        return !type.IsAbstract && type.IsDefined(typeof(SavedAttribute)) ? new RecordFormat(type) : null;
    }
}
