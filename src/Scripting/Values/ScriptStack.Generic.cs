using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;

namespace Scripting;

// Values of any C# type. The comparisons of types cost nothing: they are decided when the method is compiled for its type.
public readonly unsafe partial struct ScriptStack
{
    /// <summary>The value as this C# type; an error if it isn't one.</summary>
    public T Get<T>(int place)
    {
        if (typeof(T) == typeof(bool))
            return As<bool, T>(Bool(place));
        if (typeof(T) == typeof(double))
            return As<double, T>(Number(place));
        if (typeof(T) == typeof(float))
            return As<float, T>((float)Number(place));
        if (typeof(T) == typeof(int))
            return As<int, T>(Int(place));
        if (typeof(T) == typeof(long) || typeof(T) == typeof(ulong) || typeof(T).IsEnum || IsSmallInteger<T>())
            return As<long, T>(Long(place));
        if (typeof(T) == typeof(Vector2))
            return As<Vector2, T>(Vector2(place));
        if (typeof(T) == typeof(Vector3))
            return As<Vector3, T>(Vector3(place));
        if (typeof(T) == typeof(Vector4))
            return As<Vector4, T>(Vector4(place));
        if (typeof(T) == typeof(Quaternion))
            return As<Quaternion, T>(Quaternion(place));
        if (typeof(T) == typeof(Color))
            return As<Color, T>(Color(place));
        if (RecordType<T>.IsRecord && ObjectHandle.Record<T>(Lua.ToUserdata(l, place)) is var record && record != null)
            return Unsafe.ReadUnaligned<T>(record);
        return Object(place) is T value && value is not EngineObject { IsDestroyed: true } ? value : Crossing<T>.Way.Read(this, place);
    }

    /// <summary>Whether a parameter of this type takes the value, as the choice between variants of a function sees it.</summary>
    public bool Is<T>(int place)
    {
        if (typeof(T) == typeof(bool))
            return Kind(place) == LuaKind.Boolean;
        if (typeof(T) == typeof(long) || typeof(T) == typeof(ulong))
            return Kind(place) is LuaKind.Number or LuaKind.Native;
        if ((typeof(T).IsPrimitive && typeof(T) != typeof(char)) || typeof(T).IsEnum)
            return Kind(place) == LuaKind.Number;
        if (typeof(T) == typeof(Vector2))
            return IsMaths(place, RegistryKey.Vector2);
        if (typeof(T) == typeof(Vector3))
            return IsMaths(place, RegistryKey.Vector3);
        if (typeof(T) == typeof(Vector4))
            return IsMaths(place, RegistryKey.Vector4);
        if (typeof(T) == typeof(Quaternion))
            return IsMaths(place, RegistryKey.Quaternion);
        if (typeof(T) == typeof(Color))
            return IsMaths(place, RegistryKey.Color);
        return Object(place) is T || Crossing<T>.Way.Fits(this, place);
    }

    public void Push<T>(T value)
    {
        if (typeof(T) == typeof(bool))
            Push(As<T, bool>(value));
        else if (typeof(T) == typeof(double))
            Push(As<T, double>(value));
        else if (typeof(T) == typeof(float))
            Push(As<T, float>(value));
        else if (typeof(T) == typeof(int))
            Push(As<T, int>(value));
        else if (typeof(T) == typeof(long))
            Push(As<T, long>(value));
        else if (typeof(T) == typeof(ulong))
            Push(As<T, ulong>(value));
        else if (typeof(T) == typeof(Vector2))
            Push(As<T, Vector2>(value));
        else if (typeof(T) == typeof(Vector3))
            Push(As<T, Vector3>(value));
        else if (typeof(T) == typeof(Vector4))
            Push(As<T, Vector4>(value));
        else if (typeof(T) == typeof(Quaternion))
            Push(As<T, Quaternion>(value));
        else if (typeof(T) == typeof(Color))
            Push(As<T, Color>(value));
        else if (typeof(T) == typeof(ReadOnlyMemory<byte>))
            Push(As<T, ReadOnlyMemory<byte>>(value).Span);
        else if (RecordType<T>.IsRecord && !typeof(T).IsPrimitive && !typeof(T).IsEnum)
            PushRecord(value);
        else
            Push((object?)value);
    }

    /// <summary>The value record that a function was called on; what the function changes stays changed.</summary>
    public ref T Self<T>()
        where T : struct
    {
        if (RecordType<T>.IsRecord && ObjectHandle.Record<T>(Lua.ToUserdata(l, 1)) is var record && record != null)
            return ref Unsafe.AsRef<T>(record);
        return ref Unsafe.Unbox<T>(Object(1) is T ? Object(1)! : throw NoSelf());
    }

    /// <summary>All values from this place on.</summary>
    public T[] Rest<T>(int place)
    {
        var count = Math.Max(Count - place + 1, 0);
        if (count == 1 && Object(place) is T[] whole)
            return whole;
        var rest = new T[count];
        for (var i = 0; i < count; i++)
            rest[i] = Get<T>(place + i);
        return rest;
    }

    public bool RestFits<T>(int place)
    {
        for (; place <= Count; place++)
        {
            if (!Is<T>(place) && Object(place) is not T[])
                return false;
        }
        return true;
    }

    private static bool IsSmallInteger<T>() =>
        typeof(T) == typeof(byte) || typeof(T) == typeof(sbyte) || typeof(T) == typeof(short) ||
        typeof(T) == typeof(ushort) || typeof(T) == typeof(uint);

    /// <summary>Only between types of which the first begins with the bytes of the second.</summary>
    private static TTo As<TFrom, TTo>(TFrom value) => Unsafe.As<TFrom, TTo>(ref value);

    private bool IsMaths(int place, RegistryKey type)
    {
        if (Kind(place) != LuaKind.Table)
            return false;
        if (Lua.PushMetatable(l, place) == 0)
            return true; // a plain table with the right fields will do
        Lua.GetAt(l, Lua.Registry, (int)type);
        var isType = Lua.AreSame(l, -1, -2) != 0;
        Drop(2);
        return isType;
    }
}
