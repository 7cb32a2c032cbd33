using System.Reflection;
using EmojiTextSpace;
using NGettext;

namespace Runtime.Tests;

/// <summary>What scripts set for the whole run of the program. Each test is a program of its own.</summary>
internal static class ProgramSettings
{
    private const BindingFlags Static = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Type[] SettingTypes =
        [typeof(string), typeof(string[]), typeof(Catalog), typeof(InstantiateQueue), typeof(Dictionary<string, EmojiInfo>)];

    private static readonly Type[] Classes = [.. typeof(GameRoot).Assembly.GetTypes().Where(static type => !type.ContainsGenericParameters)];

    private static readonly (FieldInfo Field, object? Default)[] Fields = [.. Classes.SelectMany(static type => type.GetFields(Static))
        .Where(static field => !field.IsInitOnly && !field.IsLiteral && StaticState.IsMarked(field)
            && (field.FieldType.IsValueType || SettingTypes.Contains(field.FieldType)))
        .Select(static field => (field, field.GetValue(null)))];

    /// <summary>The settings that each singleton hands on to the next game's.</summary>
    private static readonly FieldInfo[] HandedOn = [.. Classes.Select(SingletonOf).OfType<Type>().Distinct().Select(static type => type.GetField("lastSettings", Static)!)];

    public static void Reset()
    {
        foreach (var (field, value) in Fields)
            field.SetValue(null, value);
        foreach (var settings in HandedOn)
            settings.SetValue(null, null);
    }

    private static Type? SingletonOf(Type? type)
    {
        while (type is not null && !(type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Singleton<>)))
            type = type.BaseType;
        return type;
    }
}
