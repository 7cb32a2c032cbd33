using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text;
using Engine;

namespace Scripting;

// Reading C# values from the Lua stack.
public readonly unsafe partial struct ScriptStack
{
    /// <summary>Reads a number. Infinity and NaN are refused, since they spread from one value to all others.</summary>
    public double Number(int index)
    {
        var number = Lua.ToNumber(l, index);
        return number != 0.0 && double.IsFinite(number) ? number : Finite(index, Limit(index));
    }

    /// <inheritdoc cref="Number(int)"/>
    public float Float(int index)
    {
        var number = (float)Lua.ToNumber(l, index);
        return number != 0f && float.IsFinite(number) ? number : (float)Finite(index, (float)Limit(index));
    }

    /// <summary>Reads a number that may be infinite, for "no limit".</summary>
    public double Limit(int index)
    {
        var number = Lua.ToNumber(l, index);
        return number is > 0.0 or < 0.0 ? number : ConvertToNumber(index, number);
    }

    /// <summary>Reads any number, even NaN.</summary>
    public double AnyNumber(int index) => Lua.ToNumber(l, index) is double.NaN ? double.NaN : Limit(index);

    /// <summary>Reads an integer, truncating any fraction. Infinity is the largest.</summary>
    public int Int(int index) => Maths.ToInt(Limit(index));

    /// <summary>Reads an integer at full width, whether the script has it as a number or as a 64-bit integer.</summary>
    public long Long(int index)
    {
        var number = Lua.ToNumber(l, index);
        return number is > 0.0 or < 0.0 ? ToLong(number) : ConvertToLong(index);
    }

    public bool Bool(int index) =>
        Lua.ToBoolean(l, index) != 0 && (Lua.TypeOf(l, index) == LuaType.Boolean ? true : throw Mismatch(index, "boolean"));

    /// <summary>Reads a string, or null for nil; a number is formatted as a string. Bytes that aren't UTF-8 are refused.</summary>
    public string? String(int index)
    {
        switch (Lua.TypeOf(l, index))
        {
            case LuaType.String:
                nint length;
                var bytes = Lua.BytesOfString(l, index, &length);
                return StringCache.Read(new ReadOnlySpan<byte>(bytes, (int)length)) ??
                    throw new ScriptValueException(index, "text in UTF-8 expected, got other bytes");
            case LuaType.Nil or LuaType.None:
                return null;
            case LuaType.Number:
                // Reading a number's bytes converts it to a string, and it may be the current key of a table traversal.
                Lua.PushCopy(l, index);
                var text = StringCache.Read(Bytes(Count));
                Pop();
                return text;
            case LuaType.LightUserdata when IsNull(index):
                return null;
            default:
                throw Mismatch(index, "string");
        }
    }

    /// <summary>Reads a string or number for a message, which shows bytes that aren't UTF-8 as question marks.</summary>
    public string Text(int index)
    {
        // Reading a number's bytes converts it to a string, and it may be the current key of a table traversal.
        Lua.PushCopy(l, index);
        var text = Encoding.UTF8.GetString(Bytes(Count));
        Pop();
        return text;
    }

    /// <summary>
    /// The bytes of a string or number. They are valid while the value is on the stack. A number is converted, so
    /// don't use this on the keys of a table that is being traversed.
    /// </summary>
    public ReadOnlySpan<byte> Bytes(int index)
    {
        if (Lua.TypeOf(l, index) is not (LuaType.String or LuaType.Number))
            throw Mismatch(index, "string");
        var bytes = Lua.ToBytes(l, index, out var length);
        return new ReadOnlySpan<byte>(bytes, (int)length);
    }

    /// <summary>The C# object behind a userdata, or a boxed copy of its struct; null for every other value.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public object? Object(int index)
    {
        var userdata = Lua.ToUserdata(l, index);
        var handle = ObjectHandle.From(userdata);
        return handle == null ? ObjectHandle.BoxStruct(userdata) : ScriptState.Active.Objects.At(handle->Slot);
    }

    public Vector2 Vector2(int index)
    {
        PushFields(index, nameof(Vector2), RegistryKey.X, RegistryKey.Y);
        var v = new Vector2(Top(2), Top(1));
        Pop(2);
        return float.IsFinite(v.X + v.Y) ? v : throw NotFinite(index);
    }

    public Vector3 Vector3(int index)
    {
        PushFields(index, nameof(Vector3), RegistryKey.X, RegistryKey.Y, RegistryKey.Z);
        var v = new Vector3(Top(3), Top(2), Top(1));
        Pop(3);
        return float.IsFinite(v.X + v.Y + v.Z) ? v : throw NotFinite(index);
    }

    public Vector4 Vector4(int index)
    {
        PushFields(index, nameof(Vector4), RegistryKey.X, RegistryKey.Y, RegistryKey.Z, RegistryKey.W);
        var v = new Vector4(Top(4), Top(3), Top(2), Top(1));
        Pop(4);
        return float.IsFinite(v.X + v.Y + v.Z + v.W) ? v : throw NotFinite(index);
    }

    public Quaternion Quaternion(int index)
    {
        PushFields(index, nameof(Quaternion), RegistryKey.X, RegistryKey.Y, RegistryKey.Z, RegistryKey.W);
        var q = new Quaternion(Top(4), Top(3), Top(2), Top(1));
        Pop(4);
        return float.IsFinite(q.X + q.Y + q.Z + q.W) ? q : throw NotFinite(index);
    }

    public Color Color(int index)
    {
        PushFields(index, nameof(Color), RegistryKey.R, RegistryKey.G, RegistryKey.B, RegistryKey.A);
        var c = new Color(Top(4), Top(3), Top(2), TypeOf(-1) == LuaType.Nil ? 1f : Top(1));
        Pop(4);
        return float.IsFinite(c.R + c.G + c.B + c.A) ? c : throw NotFinite(index);
    }

    // These read values that the Lua side has passed as separate components.

    public Vector2 Vector2Parts(int index) => new(Part(index, 0, nameof(Vector2)), Part(index, 1, nameof(Vector2)));

    public Vector3 Vector3Parts(int index) =>
        new(Part(index, 0, nameof(Vector3)), Part(index, 1, nameof(Vector3)), Part(index, 2, nameof(Vector3)));

    public Vector4 Vector4Parts(int index) => new(Vector3Parts(index), Part(index, 3, nameof(Vector4)));

    public Quaternion QuaternionParts(int index) => new(Vector3Parts(index), Part(index, 3, nameof(Quaternion)));

    public Color ColorParts(int index) => new(
        Part(index, 0, nameof(Color)), Part(index, 1, nameof(Color)), Part(index, 2, nameof(Color)),
        IsNull(index + 3) ? 1f : Part(index, 3, nameof(Color)));

    private float Part(int index, int number, string type)
    {
        var part = (float)Lua.ToNumber(l, index + number);
        return (part != 0f && float.IsFinite(part)) || (part == 0f && Lua.TypeOf(l, index + number) == LuaType.Number) ? part : throw WrongPart(index, number, type);
    }

    private Exception WrongPart(int index, int number, string type)
    {
        // A value that isn't a table arrives whole.
        if (Count == index)
            return Mismatch(index, type);
        var names = type == nameof(Color) ? "rgba" : "xyzw";
        return TypeOf(index + number) == LuaType.Number ? NotFinite(index) : new ScriptValueException(index, $"{type} expected, got a table without {names[number]}");
    }

    private static double Finite(int index, double number) =>
        double.IsFinite(number) ? number : throw new ScriptValueException(index, "finite number expected, got infinity");

    private static Exception NotFinite(int index) => new ScriptValueException(index, "finite numbers expected");

    private float Top(int fromTop) => (float)Lua.ToNumber(l, -fromTop);

    private void PushFields(int index, string type, params ReadOnlySpan<RegistryKey> keys)
    {
        if (Lua.TypeOf(l, index) != LuaType.Table)
            throw Mismatch(index, type);
        foreach (var key in keys)
        {
            Lua.RawGetIndex(l, Lua.Registry, (int)key);
            Lua.RawGet(l, index);
        }
        if (Lua.TypeOf(l, -keys.Length) != LuaType.Number)
        {
            Pop(keys.Length);
            throw Mismatch(index, type);
        }
    }

    private double ConvertToNumber(int index, double number = 0.0) => TypeOf(index) switch
    {
        _ when double.IsNaN(number) => throw new ScriptValueException(index, "number expected, got NaN"),
        LuaType.Number => number,
        LuaType.CData => ConvertToLong(index),
        LuaType.String when double.TryParse(Bytes(index), out var zero) && zero == 0.0 => zero,
        _ => throw Mismatch(index, "number"),
    };

    private long ConvertToLong(int index) => TypeOf(index) switch
    {
        LuaType.CData when ScriptState.Active.Integers.IsInteger(this, index, out _) => *(long*)Lua.ToPointer(l, index),
        LuaType.CData => throw Mismatch(index, "64-bit integer"),
        _ => ToLong(ConvertToNumber(index, Lua.ToNumber(l, index))),
    };

    // Numbers above the signed range are meant as unsigned ones.
    private static long ToLong(double number) => number >= 9223372036854775808.0 ? (long)(ulong)number : (long)number;
}
