using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text;
using Engine;

namespace Scripting;

// Reading C# values from the Lua stack.
public readonly unsafe partial struct ScriptStack
{
    public double Number(int index)
    {
        var number = Lua.ToNumber(l, index);
        return number != 0.0 ? number : ConvertToNumber(index);
    }

    public float Float(int index) => (float)Number(index);

    /// <summary>Reads an integer, truncating any fraction. Infinity is the largest one, NaN is 0.</summary>
    public int Int(int index) => (int)Number(index);

    /// <summary>Reads an integer at full width, whether the script has it as a number or as a 64-bit integer.</summary>
    public long Long(int index)
    {
        var number = Lua.ToNumber(l, index);
        return number != 0.0 ? ToLong(number) : ConvertToLong(index);
    }

    /// <summary>Refuses infinity and NaN; see <see cref="FiniteAttribute"/>.</summary>
    public double Finite(double number, int index) => double.IsFinite(number) ? number
        : throw new ScriptValueException(index, double.IsNaN(number) ? "number expected, got NaN" : "finite number expected, got infinity");

    /// <inheritdoc cref="Finite(double, int)"/>
    public float Finite(float number, int index) => (float)Finite((double)number, index);

    /// <inheritdoc cref="Finite(double, int)"/>
    public Vector2 Finite(Vector2 v, int index) => float.IsFinite(v.X + v.Y) ? v : throw NotFinite(index);

    /// <inheritdoc cref="Finite(double, int)"/>
    public Vector3 Finite(Vector3 v, int index) => float.IsFinite(v.X + v.Y + v.Z) ? v : throw NotFinite(index);

    /// <inheritdoc cref="Finite(double, int)"/>
    public Quaternion Finite(Quaternion q, int index) => float.IsFinite(q.X + q.Y + q.Z + q.W) ? q : throw NotFinite(index);

    public bool Bool(int index) =>
        Lua.ToBoolean(l, index) != 0 && (Lua.TypeOf(l, index) == LuaType.Boolean ? true : throw Mismatch(index, "boolean"));

    /// <summary>
    /// Reads a string, or null for nil; a number is formatted as a string. Bytes that aren't UTF-8, such as half a character that a
    /// script has cut, become replacement characters. What needs them as they are takes bytes.
    /// </summary>
    public string? String(int index)
    {
        switch (Lua.TypeOf(l, index))
        {
            case LuaType.String:
                nint length;
                var bytes = Lua.BytesOfString(l, index, &length);
                return StringCache.Read(new ReadOnlySpan<byte>(bytes, (int)length));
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

    /// <summary>Reads a string or number for a message.</summary>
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
        return v;
    }

    public Vector3 Vector3(int index)
    {
        PushFields(index, nameof(Vector3), RegistryKey.X, RegistryKey.Y, RegistryKey.Z);
        var v = new Vector3(Top(3), Top(2), Top(1));
        Pop(3);
        return v;
    }

    public Vector4 Vector4(int index)
    {
        PushFields(index, nameof(Vector4), RegistryKey.X, RegistryKey.Y, RegistryKey.Z, RegistryKey.W);
        var v = new Vector4(Top(4), Top(3), Top(2), Top(1));
        Pop(4);
        return v;
    }

    public Quaternion Quaternion(int index)
    {
        PushFields(index, nameof(Quaternion), RegistryKey.X, RegistryKey.Y, RegistryKey.Z, RegistryKey.W);
        var q = new Quaternion(Top(4), Top(3), Top(2), Top(1));
        Pop(4);
        return q;
    }

    public Color Color(int index)
    {
        PushFields(index, nameof(Color), RegistryKey.R, RegistryKey.G, RegistryKey.B, RegistryKey.A);
        var c = new Color(Top(4), Top(3), Top(2), TypeOf(-1) == LuaType.Nil ? 1f : Top(1));
        Pop(4);
        return c;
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
        return part != 0f || Lua.TypeOf(l, index + number) == LuaType.Number ? part : throw WrongPart(index, number, type);
    }

    private Exception WrongPart(int index, int number, string type)
    {
        // A value that isn't a table arrives whole.
        if (Count == index)
            return Mismatch(index, type);
        var names = type == nameof(Color) ? "rgba" : "xyzw";
        return new ScriptValueException(index, $"{type} expected, got a table without {names[number]}");
    }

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

    private double ConvertToNumber(int index) => TypeOf(index) switch
    {
        LuaType.Number => 0.0,
        LuaType.CData => ConvertToLong(index),
        LuaType.String when double.TryParse(Bytes(index), out var zero) && zero == 0.0 => zero,
        _ => throw Mismatch(index, "number"),
    };

    private long ConvertToLong(int index) => TypeOf(index) switch
    {
        LuaType.CData when ScriptState.Active.Integers.IsInteger(this, index, out _) => *(long*)Lua.ToPointer(l, index),
        LuaType.CData => throw Mismatch(index, "64-bit integer"),
        _ => (long)ConvertToNumber(index),
    };

    // Numbers above the signed range are meant as unsigned ones, but infinity as the largest.
    private static long ToLong(double number) =>
        number >= 9223372036854775808.0 && !double.IsInfinity(number) ? (long)(ulong)number : (long)number;
}
