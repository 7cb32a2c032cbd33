namespace Brennik;

/// <summary>A text file of one profiling run: comma-separated lines, of which the first field names what is finished.</summary>
public sealed class QZFile
{
    private string path = "";

    /// <summary>Opens "txtName.txt" in the folder "Profiler" beside the program's data; makes it if it isn't there.</summary>
    public void Init(string txtName)
    {
        path = SafePath.Join(Application.DataFolder + "/../Profiler", txtName + ".txt");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.AppendAllText(path, "");
    }

    public void WriterLine(string textLine) => File.AppendAllText(path, textLine + "\n");

    public HashSet<string> ReaderFinishedSet() =>
        File.Exists(path) ? [.. File.ReadLines(path).Select(line => line.Split(',')[0])] : [];
}
