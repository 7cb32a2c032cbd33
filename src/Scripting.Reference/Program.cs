using System.Reflection;
using System.Runtime.CompilerServices;
using Microsoft.CodeAnalysis.CSharp;
using Scripting.Reference;

// Prints one of the generated files of docs/, from the libraries beside this program. It runs in the root of the repository.

var libraries = new[] { "Brennik.Engine", "Brennik.Scripting", "Brennik.Runtime" }.Select(name => Path.Join(AppContext.BaseDirectory, name + ".dll")).ToArray();
var comments = new DocComments(libraries.Select(path => Path.ChangeExtension(path, ".xml")));
using var output = new StreamWriter(Console.OpenStandardOutput());
Engine.Log.Output = Console.Error;
switch (args)
{
    case ["script-api.lua"]: WriteScriptApi(); return 0;
    case ["components.md"]: WriteComponents(); return 0;
    case ["built-in-shaders.md"]: WriteShaders(); return 0;
    default:
        Console.Error.WriteLine("Name the file to print: script-api.lua, components.md or built-in-shaders.md.");
        return 2;
}

void WriteScriptApi()
{
    var (surface, compilation) = FindScriptSurface();
    new ReferenceWriter(surface, new CallbackTypes(compilation), comments, output).Write();
}

(ScriptSurface Surface, Compilation Compilation) FindScriptSurface()
{
    var loadable = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator);
    var references = loadable.Distinct().ToDictionary(path => path, path => MetadataReference.CreateFromFile(path));
    var options = new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, metadataImportOptions: MetadataImportOptions.Internal);
    var compilation = CSharpCompilation.Create("Reference", references: references.Values, options: options);
    return (new ScriptSurface([.. libraries.Select(path => (IAssemblySymbol)compilation.GetAssemblyOrModuleSymbol(references[path])!)]), compilation);
}

void WriteComponents()
{
    var types = libraries.SelectMany(path => Assembly.LoadFrom(path).GetTypes()).OrderBy(type => type.FullName, StringComparer.Ordinal);
    new ComponentReference([.. types], new SourceFiles("src"), new ScriptNames(FindScriptSurface().Surface), comments, output).Write();
}

void WriteShaders()
{
    // The runtime registers its shaders when it is first used.
    RuntimeHelpers.RunModuleConstructor(typeof(Brennik.GameRoot).Module.ModuleHandle);
    using var template = new StreamReader(Assembly.GetExecutingAssembly().GetManifestResourceStream("built-in-shaders.md")!);
    new ShaderReference(output).Write(template.ReadToEnd());
}
