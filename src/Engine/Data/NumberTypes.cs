using System.Globalization;

namespace Engine;

internal static class NumberTypes
{
    /// <summary>The names in the text form, as in "float32:" followed by the numbers' bytes in Base64.</summary>
    public static readonly string[] Names = ["uint8", "int8", "int16", "int32", "int64", "float32", "float64", "uint16", "uint32"];

    private static readonly int[] Sizes = [1, 1, 2, 4, 8, 4, 8, 2, 4];

    public static int Size(this NumberType type) => Sizes[(int)type];

    public static NumberType? Of(Type type) => Type.GetTypeCode(type) switch
    {
        TypeCode.Byte or TypeCode.Boolean => NumberType.UInt8,
        TypeCode.SByte => NumberType.Int8,
        TypeCode.Int16 => NumberType.Int16,
        TypeCode.UInt16 or TypeCode.Char => NumberType.UInt16,
        TypeCode.Int32 => NumberType.Int32,
        TypeCode.UInt32 => NumberType.UInt32,
        TypeCode.Int64 or TypeCode.UInt64 => NumberType.Int64,
        TypeCode.Single => NumberType.Float32,
        TypeCode.Double => NumberType.Float64,
        _ => null,
    };

    /// <summary>The double with the same shortest decimal representation as this float.</summary>
    public static double ToShortestDouble(float value) =>
        value == MathF.Truncate(value) || !float.IsFinite(value)
            ? value
            : double.Parse(value.ToString("R", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture);

    public static bool FitsSingle(double value) => ToShortestDouble((float)value).Equals(value);
}
