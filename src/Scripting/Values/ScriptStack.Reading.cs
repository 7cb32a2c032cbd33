using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;

namespace Scripting;

// Values from the script.
public readonly unsafe partial struct ScriptStack
{
    public double Number(int place)
    {
        var number = Lua.ToNumber(l, place);
        return number != 0.0 || Lua.Kind(l, place) == LuaKind.Number ? number : OddNumber(place);
    }

    /// <summary>A whole number; a fraction is cut off.</summary>
    public int Int(int place) => Maths.ToInt(Number(place));

    /// <summary>A whole number at full width, whether the script has it as a number or as a 64-bit integer.</summary>
    public long Long(int place)
    {
        var number = Lua.ToNumber(l, place);
        return number != 0.0 || Lua.Kind(l, place) == LuaKind.Number ? ToLong(number) : OddLong(place);
    }

    public bool Bool(int place) =>
        Lua.ToBoolean(l, place) != 0 && (Lua.Kind(l, place) == LuaKind.Boolean ? true : throw Mismatch(place, "boolean"));

    /// <summary>A text, or none for nil; a number is written as one.</summary>
    public string? Text(int place)
    {
        switch (Lua.Kind(l, place))
        {
            case LuaKind.Text:
                nint length;
                var bytes = Lua.BytesOfText(l, place, &length);
                return TextCache.Read(new ReadOnlySpan<byte>(bytes, (int)length));
            case LuaKind.Nil or LuaKind.None:
                return null;
            case LuaKind.Number:
                // Reading a number's bytes makes it a text, and it may be the key that a walk through a table goes on from.
                Lua.PushCopy(l, place);
                var text = TextCache.Read(Bytes(Count));
                Drop();
                return text;
            default:
                throw Mismatch(place, "string");
        }
    }

    /// <summary>
    /// The bytes of a text or number, none for nil. They are valid as long as the value lies here. A number becomes a text, so
    /// don't use this on the keys of a table that is being gone through.
    /// </summary>
    public ReadOnlySpan<byte> Bytes(int place)
    {
        if (Lua.Kind(l, place) is not (LuaKind.Text or LuaKind.Number))
            return Lua.Kind(l, place) is LuaKind.Nil or LuaKind.None ? default : throw Mismatch(place, "string");
        var bytes = Lua.ToBytes(l, place, out var length);
        return new ReadOnlySpan<byte>(bytes, (int)length);
    }

    /// <summary>The C# object behind a userdata, or a copy of the value record; none for every other value.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public object? Object(int place)
    {
        var userdata = Lua.ToUserdata(l, place);
        var handle = ObjectHandle.From(userdata);
        return handle == null ? ObjectHandle.BoxRecord(userdata) : ScriptState.Active.Objects.At(handle->Place);
    }

    public Vector2 Vector2(int place)
    {
        PushFields(place, nameof(Vector2), RegistryKey.X, RegistryKey.Y);
        var v = new Vector2(Top(2), Top(1));
        Drop(2);
        return v;
    }

    public Vector3 Vector3(int place)
    {
        PushFields(place, nameof(Vector3), RegistryKey.X, RegistryKey.Y, RegistryKey.Z);
        var v = new Vector3(Top(3), Top(2), Top(1));
        Drop(3);
        return v;
    }

    public Vector4 Vector4(int place)
    {
        PushFields(place, nameof(Vector4), RegistryKey.X, RegistryKey.Y, RegistryKey.Z, RegistryKey.W);
        var v = new Vector4(Top(4), Top(3), Top(2), Top(1));
        Drop(4);
        return v;
    }

    public Quaternion Quaternion(int place)
    {
        PushFields(place, nameof(Quaternion), RegistryKey.X, RegistryKey.Y, RegistryKey.Z, RegistryKey.W);
        var q = new Quaternion(Top(4), Top(3), Top(2), Top(1));
        Drop(4);
        return q;
    }

    public Color Color(int place)
    {
        PushFields(place, nameof(Color), RegistryKey.R, RegistryKey.G, RegistryKey.B, RegistryKey.A);
        var c = new Color(Top(4), Top(3), Top(2), Kind(-1) == LuaKind.Nil ? 1f : Top(1));
        Drop(4);
        return c;
    }

    // Values that the Lua side has taken apart.

    public Vector2 Vector2Parts(int place) => new(Part(place, 0, nameof(Vector2)), Part(place, 1, nameof(Vector2)));

    public Vector3 Vector3Parts(int place) =>
        new(Part(place, 0, nameof(Vector3)), Part(place, 1, nameof(Vector3)), Part(place, 2, nameof(Vector3)));

    public Vector4 Vector4Parts(int place) => new(Vector3Parts(place), Part(place, 3, nameof(Vector4)));

    public Quaternion QuaternionParts(int place) => new(Vector3Parts(place), Part(place, 3, nameof(Quaternion)));

    public Color ColorParts(int place) => new(
        Part(place, 0, nameof(Color)), Part(place, 1, nameof(Color)), Part(place, 2, nameof(Color)),
        IsNothing(place + 3) ? 1f : Part(place, 3, nameof(Color)));

    private float Part(int place, int number, string type)
    {
        var part = Lua.ToNumber(l, place + number);
        return part != 0.0 || Lua.Kind(l, place + number) == LuaKind.Number ? (float)part : throw Mismatch(place, type);
    }

    private float Top(int fromTop) => (float)Lua.ToNumber(l, -fromTop);

    private void PushFields(int place, string type, params ReadOnlySpan<RegistryKey> keys)
    {
        if (Lua.Kind(l, place) != LuaKind.Table)
            throw Mismatch(place, type);
        foreach (var key in keys)
        {
            Lua.GetAt(l, Lua.Registry, (int)key);
            Lua.Get(l, place);
        }
        if (Lua.Kind(l, -keys.Length) != LuaKind.Number)
        {
            Drop(keys.Length);
            throw Mismatch(place, type);
        }
    }

    private double OddNumber(int place) => Kind(place) switch
    {
        LuaKind.Native => OddLong(place),
        LuaKind.Text when double.TryParse(Bytes(place), out var zero) && zero == 0.0 => zero,
        _ => throw Mismatch(place, "number"),
    };

    private long OddLong(int place) => Kind(place) switch
    {
        LuaKind.Native when ScriptState.Active.Integers.IsInteger(this, place, out _) => *(long*)Lua.ToPointer(l, place),
        LuaKind.Native => throw Mismatch(place, "64-bit integer"),
        _ => ToLong(OddNumber(place)),
    };

    // Numbers above the signed range are meant as unsigned ones.
    private static long ToLong(double number) => number >= 9223372036854775808.0 ? (long)(ulong)number : (long)number;
}
