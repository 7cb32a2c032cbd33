namespace Brennik;

/// <summary>A button of the GM view.</summary>
/// <param name="btnName">Its caption.</param>
/// <param name="gmList">Its commands; the first one is put into the text field.</param>
/// <param name="autoExecute">Whether pressing it also sends all of them.</param>
public readonly record struct GMItem(string btnName, IReadOnlyList<string> gmList, bool autoExecute);
