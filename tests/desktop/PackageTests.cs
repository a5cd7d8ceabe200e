namespace Korvo.Tests.Desktop;

using System.Reflection;
using System.Text.RegularExpressions;

/// <summary>The package contains only the necessary parts of .NET. <c>./package</c> also checks its result.</summary>
public sealed class PackageTests
{
    [Fact]
    public void The_package_contains_every_assembly_that_the_game_needs()
    {
        // The package leaves out each file of .NET whose name matches the regular expression in <Unused>.
        string root = Path.GetDirectoryName(ContentBuilder.Program.FindContentFolder());
        string targets = File.ReadAllText(Path.Combine(root, "Directory.Build.targets"));
        string pattern = Regex.Match(targets, "<Unused>(.+?)</Unused>", RegexOptions.Singleline).Groups[1].Value;
        var leftOut = new Regex(pattern);

        // The program, its server, and then all of our assemblies and libraries that they need.
        List<string> shipped = ["korvo", "Korvo.LocalServer"];
        var missing = new List<string>();
        for (int i = 0; i < shipped.Count; i++)
            foreach (var reference in Assembly.Load(shipped[i]).GetReferencedAssemblies())
            {
                string name = reference.Name;
                if (leftOut.IsMatch(name))
                    missing.Add($"{shipped[i]} needs {name}.");

                bool isPartOfDotNet = !File.Exists($"{AppContext.BaseDirectory}/{name}.dll");
                if (!isPartOfDotNet && !shipped.Contains(name))
                    shipped.Add(name);
            }

        Assert.True(shipped.Count > 10, "Most of the game's assemblies were not found.");
        Assert.Empty(missing);
    }
}
