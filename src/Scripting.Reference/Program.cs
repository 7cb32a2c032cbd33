using Microsoft.CodeAnalysis.CSharp;
using Scripting.Reference;

// Prints the script reference: everything that the libraries beside this program expose, as Lua Language Server annotations.

var exposing = new[] { "Brennik.Engine", "Brennik.Scripting", "Brennik.Runtime" }.Select(name => Path.Join(AppContext.BaseDirectory, name + ".dll")).ToArray();
var loadable = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator);
var references = loadable.Distinct().ToDictionary(path => path, path => MetadataReference.CreateFromFile(path));
var options = new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, metadataImportOptions: MetadataImportOptions.Internal);
var compilation = CSharpCompilation.Create("Reference", references: references.Values, options: options);

var surface = new ScriptSurface([.. exposing.Select(path => (IAssemblySymbol)compilation.GetAssemblyOrModuleSymbol(references[path])!)]);
var comments = new DocComments(exposing.Select(path => Path.ChangeExtension(path, ".xml")));
using var output = new StreamWriter(Console.OpenStandardOutput());
new ReferenceWriter(surface, new CallbackTypes(compilation), comments, output).Write();
