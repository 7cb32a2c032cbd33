using System.Globalization;

namespace Brennik;

/// <summary>Shows variables in a text, through a composite format such as "{0}/{1}".</summary>
public sealed class UIVariableBindText : UIVariableBind, ITextFormat
{
    /// <summary>Languages differ in the form for 0, for fractions and for 100, but five things are many in each.</summary>
    private const int Many = 5;

    [Saved] internal string? format;
    [Saved, VariableName] internal string?[]? paramBinds;
    [Saved] internal Text? text;

    private UIVariable?[]? paramVariables;

    /// <summary>The composite format; an empty one shows the first variable as it is.</summary>
    public string Format
    {
        get => format ?? "";
        set
        {
            if (format == value)
                return;
            format = value;
            Render();
        }
    }

    public override void BindVariables()
    {
        Log.Assert(paramVariables is null, "A text is bound again without having been unbound.");
        UnbindVariables();
        if (paramBinds is not { Length: > 0 })
            return;
        paramVariables = new UIVariable[paramBinds.Length];
        for (var i = 0; i < paramBinds.Length; i++)
            Subscribe(ref paramVariables[i], paramBinds[i], Render);
        Render();
    }

    public override void UnbindVariables()
    {
        for (var i = 0; i < paramVariables?.Length; i++)
            Unsubscribe(ref paramVariables[i], Render);
        paramVariables = null;
    }

    private void Render()
    {
        var target = Widget(ref text);
        if (target == null || paramVariables is null)
            return;
        if (string.IsNullOrEmpty(format))
        {
            if (paramVariables[0]?.ValueObject is { } value)
                target.Content = UIValueFormatter.ToText(value);
            return;
        }
        try
        {
            var arguments = Array.ConvertAll(paramVariables, static variable => variable?.ValueObject);
            ChooseForm(arguments);
            target.Content = string.Format(UIValueFormatter.Instance, format, arguments);
        }
        catch (FormatException e)
        {
            LogSystem.GetLogger(LoggerName).LogError(this, $"The text \"{format}\" can't take its {paramVariables.Length} values: {e.Message}");
        }
    }

    /// <summary>
    /// A translation with a plural goes by the text's number: "1 coin", "2 coins". With several, any could be meant, so it has the plural. Formats
    /// that scripts have set stay.
    /// </summary>
    private void ChooseForm(object?[] arguments)
    {
        var translation = GetComponent<Translatable>();
        if (translation == null || string.IsNullOrEmpty(translation.PluralText) || format != translation.GetText())
            return;
        // Some numbers come as texts, such as "1,200". The digits in a player's name don't count.
        var numbers = Array.FindAll(arguments, static value => value is long or float or string and [>= '0' and <= '9', ..]);
        translation.Number = numbers switch
        {
            [] => 0,
            [var number] => ToCount(Convert.ToString(number, CultureInfo.InvariantCulture)),
            _ => Many,
        };
        format = translation.GetText();
    }

    private static int ToCount(string? text)
    {
        if (int.TryParse(text, CultureInfo.InvariantCulture, out var count))
            return count;
        // Fractions below 2 have the form of 0, which is singular in French. So has "1.000", which may be a thousand.
        return double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && Math.Abs(number) < 2.0 ? 0 : Many;
    }
}
