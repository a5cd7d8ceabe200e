namespace Korvo.Tests.Desktop;

using System.Reflection;
using System.Text.RegularExpressions;

/// <summary>The package contains only the necessary parts of .NET. <c>./package</c> also checks its result.</summary>
public sealed class PackageTests
{
    [Fact]
    public void The_package_contains_every_assembly_that_the_game_needs()
    {
        string root = Path.GetDirectoryName(ContentBuilder.Program.FindContentFolder());
        string targets = File.ReadAllText(Path.Combine(root, "Directory.Build.targets"));
        var leftOut = new Regex(
            Regex.Match(targets, "<Unused>(.+?)</Unused>", RegexOptions.Singleline).Groups[1].Value
        );

        // The program, its server, and all assemblies that they need.
        var shipped = new Queue<string>(["korvo", "Korvo.LocalServer"]);
        var known = shipped.ToHashSet();
        var missing = new List<string>();
        while (shipped.TryDequeue(out string name))
            foreach (var reference in Assembly.Load(name).GetReferencedAssemblies())
                if (leftOut.IsMatch(reference.Name))
                    missing.Add($"{name} needs {reference.Name}.");
                else if (File.Exists($"{AppContext.BaseDirectory}/{reference.Name}.dll") && known.Add(reference.Name))
                    shipped.Enqueue(reference.Name);
        Assert.True(known.Count > 10, "Most of the game's assemblies were not found.");
        Assert.Empty(missing);
    }
}
