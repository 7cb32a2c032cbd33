/*
 * Carries 64-bit values through scripts as byte arrays, since a double holds whole numbers exactly
 * only up to 2^53. UInt64ToBytes and BytesToUInt64 are the two ends that the array functions go
 * through, so the byte order is decided there alone. The shifts, DAnd and LongLongToLuaNumber work
 * on signed numbers instead and return doubles.
 */
using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Brennik;

/// <summary>Unsigned 64-bit integers for scripts, whose own numbers are too small: eight bytes, little-endian.</summary>
[ScriptType]
public sealed class LuaUInt64
{
    [ScriptMember]
    public LuaUInt64()
    {
    }

    /// <summary>
    /// The cast comes before the shift, which would otherwise stay within 32 bits. Make(1, 2) is
    /// 4294967298, stored as 2, 0, 0, 0, 1, 0, 0, 0.
    /// </summary>
    [ScriptMember] public static byte[] Make(uint high, uint low) => UInt64ToBytes((ulong)high << 32 | low);

    /// <summary>Zero for a string that is not a number.</summary>
    [ScriptMember]
    public static byte[] FromString([AllowNull] string text) =>
        UInt64ToBytes(ulong.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0);

    /// <summary>
    /// A negative number goes through long to keep its two's complement: -1 becomes eight bytes of
    /// 0xFF. Fractions are cut off.
    /// </summary>
    [ScriptMember] public static byte[] FromDouble(double value) => UInt64ToBytes(value < 0 ? (ulong)(long)value : (ulong)value);

    [ScriptMember]
    public static byte[] UInt64ToBytes(ulong value)
    {
        var bytes = new byte[sizeof(ulong)];
        BinaryPrimitives.WriteUInt64LittleEndian(bytes, value);
        return bytes;
    }

    /// <summary>
    /// Throws if there are fewer than eight bytes; further ones are ignored.
    /// </summary>
    [ScriptMember] public static ulong BytesToUInt64(byte[] bytes) => BinaryPrimitives.ReadUInt64LittleEndian(bytes);

    [ScriptMember] public static double ToDouble(byte[] bytes) => BytesToUInt64(bytes);

    [ScriptMember] public static string ToString(byte[] bytes) => BytesToUInt64(bytes).ToString(CultureInfo.InvariantCulture);

    [ScriptMember] public static byte[] And(byte[] a, byte[] b) => UInt64ToBytes(BytesToUInt64(a) & BytesToUInt64(b));

    [ScriptMember] public static byte[] Or(byte[] a, byte[] b) => UInt64ToBytes(BytesToUInt64(a) | BytesToUInt64(b));

    [ScriptMember] public static byte[] Xor(byte[] a, byte[] b) => UInt64ToBytes(BytesToUInt64(a) ^ BytesToUInt64(b));

    /// <summary>
    /// The shift keeps the sign, so -8 by 1 gives -4. Only the low six bits of the count matter: 64
    /// shifts by nothing.
    /// </summary>
    [ScriptMember] public static double RShift(long value, int count) => value >> count;

    [ScriptMember] public static double LShift(long value, int count) => value << count;

    [ScriptMember] public static double DAnd(long a, long b) => a & b;

    [ScriptMember] public static double LongLongToLuaNumber(uint high, uint low) => (long)((ulong)high << 32 | low);
}
