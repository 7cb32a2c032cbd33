namespace Brennik;

/// <summary>A component that puts values of its own into the text of its object.</summary>
public interface ITextFormat
{
    /// <summary>A composite format; {0} is the first value.</summary>
    string Format { set; }
}
