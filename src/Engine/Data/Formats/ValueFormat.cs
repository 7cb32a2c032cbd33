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
        [typeof(string)] = new StringFormat(),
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
        [typeof(Vector2)] = new VectorFormat<Vector2, float>(),
        [typeof(Vector2Int)] = new VectorFormat<Vector2Int, int>(),
        [typeof(Vector3)] = new VectorFormat<Vector3, float>(),
        [typeof(Vector4)] = new VectorFormat<Vector4, float>(),
        [typeof(Matrix4)] = new VectorFormat<Matrix4, float>(),
        [typeof(Rect)] = new VectorFormat<Rect, float>(),
        [typeof(Bounds)] = new VectorFormat<Bounds, float>(),
        [typeof(Quaternion)] = new RotationFormat(),
        [typeof(Color)] = new ColorFormat(),
        [typeof(Color32)] = new Color32Format(),
        [typeof(AnimationCurve)] = new CurveFormat(),
        [typeof(Gradient)] = new GradientFormat(),
        [typeof(ParticleCurve)] = new ParticleCurveFormat(),
        [typeof(ParticleColor)] = new ParticleColorFormat(),
    });

    /// <summary>Describes the expected text form, for error messages.</summary>
    public abstract string Description { get; }

    /// <summary>True if a clone may share the value with its original; false if it needs a deep copy.</summary>
    public virtual bool IsShared => true;

    /// <summary>The format of a type, or null if its values aren't saved.</summary>
    public static ValueFormat? Of(Type type) => Known.GetOrAdd(type, static type => Make(type));

    /// <summary>Consumes one value and returns whether it had the expected form.</summary>
    /// <param name="reader">Positioned at the value; advanced past it.</param>
    /// <param name="value">The current value on entry; objects are filled in place.</param>
    /// <param name="context">Resolves references and receives problem reports.</param>
    public abstract bool TryRead(DataReader reader, ref object? value, LoadContext context);

    public abstract void Write(DataWriter writer, object? value);

    public virtual object? Copy(object? value, CloneMap map) => value;

    /// <summary>An array of such values from a packed array of numbers, or null if the data holds something else.</summary>
    public virtual Array? ReadPacked(DataReader reader) => null;

    /// <summary>Writes an array as a packed array of numbers, if its values are made of nothing else.</summary>
    public virtual bool WritePacked(DataWriter writer, Array values) => false;

    private static ValueFormat? Make(Type type)
    {
        if (type.IsEnum)
            return new EnumFormat(type);
        if (typeof(EngineObject).IsAssignableFrom(type))
            return new ReferenceFormat(type);
        if (type.IsSubclassOf(typeof(VolumeParameter)))
            return new VolumeParameterFormat(type);
        if (type.IsSZArray)
            return Of(type.GetElementType()!) is { } element ? new SequenceFormat(type, type.GetElementType()!, element) : null;
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return Of(type.GetGenericArguments()[0]) is { } element ? new SequenceFormat(type, type.GetGenericArguments()[0], element) : null;
        if (!type.IsDefined(typeof(SavedAttribute)))
            return null;
        return type.IsAbstract ? new PolymorphicFormat(type) : new ObjectFormat(type);
    }
}
