#:property PublishAot=false
// dotnet run scripts/references.cs FOLDER - lists the assemblies that a packed game refers to but does not
// contain. The runtime's own libraries are not checked, because they refer to much that the game never uses.
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;
using System.Text.Json;

string folder = args[0];
using var list = JsonDocument.Parse(File.ReadAllText($"{folder}/korvo.deps.json"));
int missing = 0;
foreach (var package in list.RootElement.GetProperty("targets").EnumerateObject().Last().Value.EnumerateObject())
{
    if (
        package.Name.StartsWith("runtimepack.", StringComparison.Ordinal)
        || !package.Value.TryGetProperty("runtime", out var libraries)
    )
        continue;
    foreach (var library in libraries.EnumerateObject())
    {
        using var file = new PEReader(File.OpenRead($"{folder}/{Path.GetFileName(library.Name)}"));
        var reader = file.GetMetadataReader();
        foreach (var reference in reader.AssemblyReferences.Select(reader.GetAssemblyReference))
        {
            string name = reader.GetString(reference.Name);
            if (File.Exists($"{folder}/{name}.dll"))
                continue;
            Console.Error.WriteLine(
                $"{Path.GetFileName(library.Name)} needs {name}, which Directory.Build.targets leaves out."
            );
            missing++;
        }
    }
}
return missing;
